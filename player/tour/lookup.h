#pragma once

#include <string>

class Object;

// A thing or a widget by its name, else the widget that says so: "Shop/Buy", "Play", "bag:Resources_Wood".
Object* findNamed(const std::string& name);
// The same, and the step fails where there is none.
Object& objectNamed(const std::string& name);
