#pragma once

#include <string>

#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/dropdown.h"
#include "engine/widgets/controls/joystick.h"
#include "engine/widgets/controls/paged_list.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/controls/text_input.h"
#include "engine/widgets/label.h"
#include "engine/widgets/layout.h"

// Whole widgets in the default look: each with the pictures, texts and parts that it needs, ready to be used. They ask
// for sensible room in rows and columns; elsewhere the caller places their rectangle.
// A caption such as "Inventory/Buy_Button" is a term and shows its translation.

// These make a widget of an object, as content does with `"button": "Buy"`.
Image& makeImage(Object& object, std::string_view sprite);
Label& makeLabel(Object& object, std::string_view text);
Button& makeButton(Object& object, std::string_view text);
Toggle& makeToggle(Object& object, std::string_view text);
Slider& makeSlider(Object& object);
// What it shows stands below its content, in a column or another layout.
ScrollView& makeScrollView(Object& object, const ClassInfo& layout = classOf<Column>());
Dropdown& makeDropdown(Object& object);
TextInput& makeTextInput(Object& object, std::string_view placeholder);
PagedList& makePagedList(Object& object);
// The object is where the thumb may go down; the stick comes to it.
Joystick& makeJoystick(Object& object);

// These add an object below another one.
Rectangle& plainArea(Object& parent, std::string name);
Image& plainImage(Object& parent, std::string name, std::string_view sprite);
Label& plainLabel(Object& parent, std::string name, std::string_view text);
Button& plainButton(Object& parent, std::string name, std::string_view text);
Toggle& plainToggle(Object& parent, std::string name, std::string_view text);
Slider& plainSlider(Object& parent, std::string name);
ScrollView& plainScrollView(Object& parent, std::string name, const ClassInfo& layout = classOf<Column>());
Dropdown& plainDropdown(Object& parent, std::string name);
TextInput& plainTextInput(Object& parent, std::string name, std::string_view placeholder);
PagedList& plainPagedList(Object& parent, std::string name);
