#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>

// Puts a text between the tags by which labels colour, thicken, slant and size it. They can be put into each other.
struct StringExtension {
  static std::string Color(std::string_view str, std::string_view clr) {
    return fmt::format("<color={}>{}</color>", clr, str);
  }
  static std::string Bold(std::string_view str) { return fmt::format("<b>{}</b>", str); }
  static std::string Italic(std::string_view str) { return fmt::format("<i>{}</i>", str); }
  static std::string Size(std::string_view str, int size) { return fmt::format("<size={}>{}</size>", size, str); }
};
