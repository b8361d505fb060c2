#pragma once

#include <string>

// "Corvane::Inventory::ItemSlot" for the compiler's own name of a type.
std::string readableTypeName(const char* mangled);
