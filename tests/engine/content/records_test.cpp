/*
 * Writes records as XML and as JSON and reads them back, comparing whole texts where the exact
 * form matters. One filled-in home, with characters that need escaping, missing values and nested
 * records, serves both formats; smaller records cover defaults, required fields, positions and the
 * largest float. The formats treat the same value differently: an enumeration is its text in XML
 * and its number in JSON, and a missing value is left out or marked as nil in the one, but null or
 * an empty string in the other.
 */
#include <gtest/gtest.h>

#include "engine/content/json_records.h"
#include "engine/content/xml_records.h"

namespace {

ENUM(Side, Left, Right, Cave AS("Cave 2.0"))

struct SavedThing {
  std::optional<std::string> blueprintName;
  int32_t cellI = 0;
  float rotateAngle = 0;
  Side position = Side::Left;

  FIELDS(blueprintName, cellI, rotateAngle, position)
};

// Its own FIELDS leave out the inherited ones, yet both formats write those first.
struct SavedHome : SavedThing {
  bool isOpen = false;
  double end = 0;
  uint32_t owner = 7;
  std::vector<SavedThing> things;
  std::vector<std::optional<std::string>> notes;
  Dictionary<int32_t, std::string> doors;
  std::optional<SavedThing> guest;

  FIELDS(isOpen, end, owner, things, notes, doors, guest)
};
REGISTER(SavedThing)

struct SavedShelf {
  std::vector<int> things;
  int boards = 3;

  FIELDS(things, boards)
  REQUIRED(things)
};

SavedHome home() {
  SavedHome home;
  home.blueprintName = "Wall & <\"Tür\">";
  home.cellI = -3;
  home.rotateAngle = 269.999878f;
  home.position = Side::Cave;
  home.isOpen = true;
  home.end = 1e300;
  home.things = {{.blueprintName = {}, .cellI = 1, .rotateAngle = 0.1f, .position = Side::Right}};
  home.notes = {" ", std::nullopt, "", "\x02line\r\n"};
  // The entries stay as they were put in and are not sorted, so 9 comes before -2 in both texts.
  home.doors = {{9, "in"}, {-2, "out"}};
  return home;
}

}  // namespace

TEST(XmlRecords, OneElementPerFieldBasesFirst) {
  SavedHome saved = home();
  saved.notes = {"a", std::nullopt};
  // The thing without a blueprintName and the empty guest get no element at all, but the second
  // note is written as nil, since leaving it out would shorten the list.
  EXPECT_EQ(toXml(saved), R"(<?xml version="1.0" encoding="utf-16"?>
<SavedHome xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance" xmlns:xsd="http://www.w3.org/2001/XMLSchema">
  <blueprintName>Wall &amp; &lt;"Tür"&gt;</blueprintName>
  <cellI>-3</cellI>
  <rotateAngle>269.99988</rotateAngle>
  <position>Cave 2.0</position>
  <isOpen>true</isOpen>
  <end>1E+300</end>
  <owner>7</owner>
  <things>
    <SavedThing>
      <cellI>1</cellI>
      <rotateAngle>0.1</rotateAngle>
      <position>Right</position>
    </SavedThing>
  </things>
  <notes>
    <string>a</string>
    <string xsi:nil="true" />
  </notes>
  <doors>
    <keys>
      <int>9</int>
      <int>-2</int>
    </keys>
    <values>
      <string>in</string>
      <string>out</string>
    </values>
  </doors>
</SavedHome>
)");
}

TEST(XmlRecords, ReadBackTheSame) {
  const SavedHome back = fromXml<SavedHome>(toXml(home()));
  EXPECT_EQ(back.notes, home().notes);
  EXPECT_EQ(back.rotateAngle, home().rotateAngle);
  EXPECT_EQ(back.doors.begin()->first, 9);
  EXPECT_FALSE(back.guest);
  EXPECT_EQ(toXml(back), toXml(home()));
  EXPECT_NE(toXml(std::vector<std::string>()).find("<ArrayOfString "), std::string::npos);
  EXPECT_TRUE(fromXml<std::vector<std::string>>("<ArrayOfString />").empty());
}

TEST(XmlRecords, OrderAndUnknownElementsMeanNothing) {
  // An attribute, an unknown element, blanks round a number and another order are accepted; fields
  // that are missing keep their defaults.
  const auto thing = fromXml<SavedThing>(
      "<SavedThing a='b'> <position>Right</position><colour>red</colour>\r\n<cellI> 5 </cellI></SavedThing>");
  EXPECT_EQ(thing.position, Side::Right);
  EXPECT_EQ(thing.cellI, 5);
  EXPECT_EQ(thing.rotateAngle, 0);
  EXPECT_FALSE(thing.blueprintName);
}

TEST(XmlRecords, NothingOfAnUnreadableTextIsTaken) {
  // In turn: nothing, no XML, no closing tag, another record's root, a letter for a number, a
  // number too large for 32 bits, and a name that Side does not have.
  for (const char* text :
       {"", "abc", "<SavedThing><cellI>1</cellI>", "<SavedHome />", "<SavedThing><cellI>x</cellI></SavedThing>",
        "<SavedThing><cellI>99999999999</cellI></SavedThing>", "<SavedThing><position>Up</position></SavedThing>"}) {
    EXPECT_THROW(fromXml<SavedThing>(text), RecordError) << text;
  }
}

TEST(JsonRecords, CompactInOrderOfDeclaration) {
  EXPECT_EQ(
      toJson(home()),
      R"({"blueprintName":"Wall & <\"Tür\">","cellI":-3,"rotateAngle":269.99988,"position":2,"isOpen":true,"end":1E+300,)"
      R"("owner":7,"things":[{"blueprintName":"","cellI":1,"rotateAngle":0.1,"position":1}],)"
      R"("notes":[" ","","","\u0002line\r\n"],"doors":{"9":"in","-2":"out"},"guest":null})");
  // JSON writes a missing note and an empty one alike, so the notes cannot come back as they were;
  // the texts still agree, and these are compared.
  const SavedHome back = fromJson<SavedHome>(toJson(home()));
  EXPECT_EQ(toJson(back), toJson(home()));
  EXPECT_EQ(back.rotateAngle, home().rotateAngle);
  EXPECT_FALSE(back.guest);
}

TEST(JsonRecords, ReadsWhatIsThere) {
  // An unknown field and a null for cellI are accepted, while a string, a list or an object in a
  // number's place is an error below.
  const auto thing = fromJson<SavedThing>(R"({ "colour": [1], "position": 1, "cellI": null, "rotateAngle": 90 })");
  EXPECT_EQ(thing.position, Side::Right);
  EXPECT_EQ(thing.rotateAngle, 90);
  for (const char* text :
       {"", "null", "[]", "{", R"({"cellI":"x"})", R"({"cellI":[]})", R"({"position":{}})", R"({"blueprintName":1})"}) {
    EXPECT_THROW(fromJson<SavedThing>(text), RecordError) << text;
  }
}

struct SavedPlace {
  Vector3 position;
  Rotation rotation;

  FIELDS(position, rotation)
};

TEST(Records, PlacesAndTurnsAreRecordsOfTheirNumbers) {
  const SavedPlace place{{1.5f, 0, -2}, {}};
  EXPECT_EQ(toJson(place), R"({"position":{"x":1.5,"y":0,"z":-2},"rotation":{"x":0,"y":0,"z":0,"w":1}})");
  EXPECT_NE(toXml(place).find("<position>\n    <x>1.5</x>"), std::string::npos);
  EXPECT_EQ(fromXml<SavedPlace>(toXml(place)).position, place.position);
}

// Written down, it is a little larger than itself.
TEST(Records, TheLargestNumberIsReadBack) {
  // The short text for it, 3.4028235E+38, lies above the exact value, about 3.40282347E+38, and
  // must round down to it. 3.5e38 is too far beyond for that and throws.
  SavedThing endless;
  endless.rotateAngle = std::numeric_limits<float>::max();
  EXPECT_EQ(fromJson<SavedThing>(toJson(endless)).rotateAngle, endless.rotateAngle);
  EXPECT_EQ(fromXml<SavedThing>(toXml(endless)).rotateAngle, endless.rotateAngle);
  EXPECT_ANY_THROW(fromJson<SavedThing>(R"({ "rotateAngle": 3.5e38 })"));
}

TEST(Records, WhatIsRequiredMustBeThereAndAllElseMayBeMissing) {
  // An empty list counts as there, null does not, and boards keeps its 3 when nothing is said of
  // it.
  EXPECT_EQ(fromJson<SavedShelf>(R"({"things":[]})").boards, 3);
  EXPECT_EQ(fromXml<SavedShelf>("<SavedShelf><things /></SavedShelf>").boards, 3);
  EXPECT_THROW(fromJson<SavedShelf>(R"({"boards":2})"), RecordError);
  EXPECT_THROW(fromJson<SavedShelf>(R"({"things":null})"), RecordError);
  EXPECT_THROW(fromXml<SavedShelf>("<SavedShelf><boards>2</boards></SavedShelf>"), RecordError);
}
