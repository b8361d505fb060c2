#pragma once

#include <string_view>
#include <vector>

#include "engine/core/ref.h"

class Component;
class Label;
class Object;
class Translation;

// Content may leave out any part of a window or a thing. These pass over one that is missing.

void setShown(Object* part, bool shown);
void setShown(const Component* part, bool shown);  // with its whole object
void setShown(const std::vector<Ref<Object>>& parts, bool shown);
void showText(Label* label, std::string_view text);
void showTerm(Translation* label, std::string_view term);
