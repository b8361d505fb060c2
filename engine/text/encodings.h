#pragma once

#include <optional>
#include <string>
#include <string_view>

// Bytes as text that any store and server can carry, and back. What can't be read gives none.

// Base64 in the standard alphabet, padded, without line breaks. Blanks and line breaks are skipped when reading.
std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);

// A zlib stream, packed as small as it gets. A stream of some bytes can hold gigabytes: beyond 32 MB it can't be read.
std::string deflated(std::string_view bytes);
std::optional<std::string> inflated(std::string_view stream);

// The form of large records: zlib, then Base64. What isn't packed comes back as it is.
std::string packed(std::string_view text);
std::string unpacked(std::string_view text);

// For the parts of a web address: all but letters, digits and "-._~" becomes "%XX".
std::string urlEscaped(std::string_view text);
std::string urlUnescaped(std::string_view text);

std::string toHex(std::string_view bytes);  // lower case
