#pragma once

#include <string>
#include <string_view>
#include <vector>

// A list of texts as the document that saved games hold it in: <ArrayOfString><string>…
std::string stringArrayToXml(const std::vector<std::string>& texts);
std::vector<std::string> stringArrayFromXml(std::string_view document);  // raises std::invalid_argument
