/*
 * Turns a list of texts into an XML document and back. Writing puts one string element for each
 * text below ArrayOfString; reading takes them in order and raises on a broken document or a
 * different root. An empty list comes back as an empty list.
 */
#include "game/core/string_array_xml.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

std::string stringArrayToXml(const std::vector<std::string>& texts) {
  pugi::xml_document document;
  pugi::xml_node root = document.append_child("ArrayOfString");
  for (const std::string& text : texts) root.append_child("string").text().set(text.c_str());
  std::ostringstream stream;
  document.save(stream, "  ", pugi::format_default | pugi::format_no_declaration, pugi::encoding_utf8);
  // The declaration is written by hand and names utf-16, although the text itself is UTF-8.
  // Reading sets the encoding outright and so does not go by the declaration.
  return "<?xml version=\"1.0\" encoding=\"utf-16\"?>\n" + stream.str();
}

std::vector<std::string> stringArrayFromXml(std::string_view text) {
  pugi::xml_document document;
  // Keeps a text of blanks alone, which the default would drop, while the indentation between
  // entries is still left out.
  const auto result = document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single,
                                           pugi::encoding_utf8);
  if (!result) throw std::invalid_argument(result.description());
  const pugi::xml_node root = document.child("ArrayOfString");
  if (!root) throw std::invalid_argument("the document holds no list of texts");
  std::vector<std::string> texts;
  for (const pugi::xml_node entry : root.children("string")) texts.emplace_back(entry.text().get());
  return texts;
}
