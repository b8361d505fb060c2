#pragma once

#include <string>
#include <vector>

#include "game/core/saving/stored_value.h"
#include "game/quests/diary/journal_tab.h"

class Button;
class Image;
class PagedList;
class ScrollView;
class Toggle;
class Translation;

// The tab of the notes. It comes to the front when one is found.
class NoteInit : public JournalTab {
 public:
  void NoteActive() { choose(); }

  void onCreate() override;

 private:
  void opened() override;
};

// A note in the list; locked until it has been found.
class NoteToggle : public Component {
 public:
  void FillToggle(bool noteState);

  Ref<Toggle> toggle;
  Ref<Image> starImage, lockImage;
  Ref<Translation> chapterName;

  FIELDS(toggle, starImage, lockImage, chapterName)
};

// One sheet of a note, with a picture of where it lay.
class NotePage : public Component {
 public:
  Ref<Translation> chapterNumber, chapterName, locationName, description;
  Ref<Image> locationPhoto;

  FIELDS(chapterNumber, chapterName, locationName, description, locationPhoto)
};

// What people have left lying about the islands: all their notes in a list, and the sheets of the chosen one.
class NoteWindow : public Component {
 public:
  struct Note {
    int pages = 1;
    std::string location;  // its name stands under "Destinations_Name/"
    std::string photo;

    FIELDS(pages, location, photo)
  };

  static constexpr StoredValue<int> kLastRead{"CurrentNote", -1};

  static bool isFound(int note);  // counted from 0, while its texts count from 1

  void OnCurrentNote();  // chooses the one that was found last
  void CreateNotes(int group);

  void onCreate() override;

  std::vector<Note> notes;
  Ref<NoteToggle> noteToggle;
  Ref<NotePage> notePage;
  Ref<ScrollView> toggleScroll;
  Ref<PagedList> noteScroll;
  Ref<Button> previousButton, nextButton;
  Ref<Object> noNotes;

  FIELDS(notes, noteToggle, notePage, toggleScroll, noteScroll, previousButton, nextButton, noNotes)

 private:
  void addPage(int group, int page);
  void showWaysToTurn(int page);

  std::vector<Ref<NoteToggle>> toggles;
};
