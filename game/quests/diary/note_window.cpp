/*
 * Lists the notes and shows the pages of the chosen one. NoteWindow makes an entry for each note
 * once, and OnCurrentNote refreshes them whenever the tab opens, with found notes on top and the
 * last read one chosen. Choosing an entry rebuilds the pages through CreateNotes. A note's index
 * ties `notes`, `toggles` and the saved flags together, so all three must keep the same order.
 */
#include "game/quests/diary/note_window.h"

#include "engine/core/scene.h"
#include "engine/widgets/controls/paged_list.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/ui/hud/status.h"

REGISTER(NoteInit)
REGISTER(NoteToggle)
REGISTER(NotePage)
REGISTER(NoteWindow)

namespace {

constexpr float kOpacityOfUnknownNote = 0.3f;

// Notes count from 0 in the code and from 1 in the terms: note 0 has the title "Journal/Title_1".
std::string titleOfNote(int note) {
  return fmt::format("Journal/Title_{}", note + 1);
}

}  // namespace

void NoteInit::onCreate() {
  Status::NoteOpened.add(this, [this](int) { NoteActive(); });
}

void NoteInit::opened() {
  window->find<NoteWindow>()->OnCurrentNote();
}

void NoteToggle::FillToggle(bool noteState) {
  toggle->setInteractive(noteState);
  setShown(starImage, noteState);
  setShown(lockImage, !noteState);
  chapterName->object().find<Label>()->setAlpha(noteState ? 1 : kOpacityOfUnknownNote);
}

bool NoteWindow::isFound(int note) {
  return Stored::kNoteIsRead.get(std::to_string(note));
}

void NoteWindow::onCreate() {
  Object& list = toggleScroll->content->object();
  for (int note = 0; note < std::ssize(notes); ++note) {
    NoteToggle& entry = instantiate(*noteToggle, &list);
    entry.object().setName(fmt::format("Note {}", note + 1));
    entry.chapterName->setTerm(titleOfNote(note));
    entry.starImage->setSprite(notes[note].photo);
    entry.toggle->setGroup(list.find<ToggleGroup>());
    entry.toggle->changed.add(this, [this, note](bool isChosen) {
      if (isChosen) CreateNotes(note);
    });
    toggles.emplace_back(&entry);
  }
  noteScroll->changed.add(this, &NoteWindow::showWaysToTurn);
}

void NoteWindow::OnCurrentNote() {
  // Those that he has found stand above the others, so that he need not search for them.
  int found = 0;
  for (int note = 0; note < std::ssize(toggles); ++note) {
    toggles[note]->FillToggle(isFound(note));
    // If notes 1 and 3 of 0 to 4 are found, they move to places 0 and 1, and the list reads 1, 3,
    // 0, 2, 4.
    toggles[note]->object().setSiblingIndex(isFound(note) ? found++ : note);
  }
  toggleScroll->setVertical(1);

  const int currentNote = kLastRead.get();
  // The saved number may fit no entry or a note that isn't found; then no entry is chosen here.
  if (currentNote >= 0 && currentNote < std::ssize(toggles) && isFound(currentNote)) {
    toggles[currentNote]->object().setSiblingIndex(0);
    toggles[currentNote]->toggle->setOn(true);
  }
  // Counted after the choice above, because switching an entry on may just have added its pages.
  setShown(noNotes, noteScroll->count() == 0);
  showWaysToTurn(noteScroll->selected());
}

void NoteWindow::CreateNotes(int group) {
  noteScroll->clear();
  for (int page = 1; page <= notes[group].pages; ++page) addPage(group, page);
  noteScroll->goTo(0, true);
  setShown(noNotes, false);
  showWaysToTurn(0);
}

void NoteWindow::addPage(int group, int page) {
  // The sheets are numbered through all notes.
  int number = page;
  // With notes of 2, 3 and 1 pages, the second page of the second note is sheet 4.
  for (int earlier = 0; earlier < group; ++earlier) number += notes[earlier].pages;

  const Note& note = notes[group];
  const NotePage& sheet = *noteScroll->add(notePage->object()).find<NotePage>();
  sheet.chapterNumber->setParameter("value", std::to_string(number));
  sheet.chapterName->setTerm(titleOfNote(group));
  sheet.locationName->setTerm("Destinations_Name/" + note.location);
  // Only a note of several pages has the page in its term: "Journal/Note_3" for a single one,
  // otherwise "Journal/Note_3_1" and so on.
  sheet.description->setTerm(fmt::format("Journal/Note_{}", group + 1) +
                             (note.pages > 1 ? fmt::format("_{}", page) : ""));
  sheet.locationPhoto->setSprite(note.photo);
}

// Pages count from 0, so of three pages the last is 2 and has no next button. A single page shows
// neither button nor indicator.
void NoteWindow::showWaysToTurn(int page) {
  setShown(previousButton, page > 0);
  setShown(nextButton, page + 1 < noteScroll->count());
  setShown(noteScroll->indicator, noteScroll->count() > 1);
}
