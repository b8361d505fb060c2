/*
 * Slides pages sideways with two positions: selected_ is the page that is wanted, and place_ is
 * what is shown, which may lie between pages. goTo() changes the first and onLateFrame() lets the
 * second follow, while a drag moves place_ directly. arrange() notes the place, width and tree it
 * worked with, and late frames compare against them to see whether the pages need arranging again.
 * The indicator works both ways: showIndicator() writes its toggles, and indicatorChanged() turns
 * a switched toggle into goTo().
 */
#include "engine/widgets/controls/paged_list.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"

REGISTER(PagedList)

namespace {

constexpr float kPagesPerSecond = 6;
constexpr float kSwipePart = 0.15f;  // of a page, from which a swipe goes on to the next

}  // namespace

Object& PagedList::add(Object& page, int index) {
  Object& copy = instantiate(page, &content->object());
  copy.setActive(true);
  if (index >= 0) copy.setSiblingIndex(index);
  // A page put at or before the selected one pushes that one along, so the selection moves with
  // it. The very first page has nothing to push.
  if (index >= 0 && index <= selected_ && count() > 1) goTo(selected_ + 1, true);
  arrange();
  return copy;
}

void PagedList::remove(int index) {
  Object* gone = page(index);
  if (!gone) return;
  // Taken out before count() is asked below.
  gone->setParent(nullptr);
  destroy(gone);
  // Of three pages with the last selected, removing page 0 or page 2 both lead to page 1.
  if (index < selected_ || selected_ >= count()) goTo(selected_ - 1, true);
  arrange();
}

void PagedList::clear() {
  if (!content) return;
  clearChildren(content->object());
  goTo(0, true);
  arrange();
}

int PagedList::count() const {
  return content ? static_cast<int>(content->object().children().size()) : 0;
}

Object* PagedList::page(int index) const {
  return index >= 0 && index < count() ? content->object().children()[index] : nullptr;
}

void PagedList::goTo(int index, bool atOnce) {
  index = clamp(index, 0, std::max(0, count() - 1));
  // This comes before the early return, so that it also cuts short a slide to the page already
  // selected.
  if (atOnce) place_ = static_cast<float>(index);
  if (index == selected_) return;
  selected_ = index;
  showIndicator();
  changed(selected_);
}

float PagedList::pageWidth() const {
  return needRectangle(object()).width();
}

void PagedList::onStart() {
  place_ = static_cast<float>(selected_);
  arrange();
}

// Each page fills the list; they stand beside each other in steps of its width.
void PagedList::arrange() {
  if (!content) return;
  seenTree_ = content->object().treeVersion();
  shownPlace_ = place_;
  shownWidth_ = pageWidth();
  content->fill();
  for (int index = 0; index < count(); ++index) {
    Rectangle& page = needRectangle(*this->page(index));
    // At width 300 and place 1.25, page 1 starts at −75 and page 2 at 225.
    const float left = shownWidth_ * (static_cast<float>(index) - place_);
    page.setAnchors({0, 0}, {1, 1});
    page.setCorners({left, 0}, {left, 0});
  }
  showIndicator();
}

void PagedList::onLateFrame() {
  if (!content) return;
  if (!dragging_) place_ = moveTowards(place_, static_cast<float>(selected_), kPagesPerSecond * time().realDelta());
  const bool same = place_ == shownPlace_ && pageWidth() == shownWidth_;
  if (!same || content->object().treeVersion() != seenTree_) arrange();
}

// A group knows only the toggles that are to be seen, but a list may be filled before its window opens.
std::vector<Toggle*> PagedList::indicatorToggles() const {
  if (!indicatorEntry) return indicator->toggles();
  auto entries = indicator->object().findAllBelow<Toggle>(Inactive::Include);
  std::erase(entries, indicatorEntry.get());
  return entries;
}

void PagedList::showIndicator() {
  if (!indicator) return;
  if (indicatorEntry) {
    indicatorEntry->object().setActive(false);
    const auto entries = indicatorToggles();
    for (int more = static_cast<int>(entries.size()); more < count(); ++more) {
      Toggle& entry = instantiate(*indicatorEntry, &indicator->object());
      entry.object().setActive(true);
      entry.setGroup(indicator);
    }
    // Destroyed at once, because the toggles are gathered again just below.
    for (int less = count(); less < static_cast<int>(entries.size()); ++less) destroyNow(&entries[less]->object());
  }
  const auto entries = indicatorToggles();
  if (selected_ >= static_cast<int>(entries.size())) return;
  Toggle* const current = entries[selected_];
  // Silenced, or setOn() would come back through indicatorChanged(). Removing before adding also
  // keeps a toggle from listening twice.
  for (Toggle* entry : entries) entry->changed.remove(this, &PagedList::indicatorChanged);
  // Switched on first, since a group may refuse to let its last one go off.
  current->setOn(true);
  // Out of sight the group does not switch off the one before.
  for (Toggle* entry : entries) entry->setOn(entry == current);
  for (Toggle* entry : entries) entry->changed.add(this, &PagedList::indicatorChanged);
}

void PagedList::indicatorChanged(bool on) {
  if (!on) return;
  const auto entries = indicatorToggles();
  goTo(static_cast<int>(std::find(entries.begin(), entries.end(), indicator->on()) - entries.begin()));
}

void PagedList::onDragStart(PointerEvent& event) {
  const Vector2 way = event.position - event.pressPosition;
  if (std::abs(way.y) > std::abs(way.x)) return event.pass(object());
  dragging_ = true;
  onDrag(event);
}

void PagedList::onDrag(PointerEvent& event) {
  if (!dragging_) return;
  const float way = event.moved.x / object().worldScale().x / std::max(1.0f, pageWidth());
  // Three pages can be drawn from −0.3 to 2.3, a little past either end.
  place_ = clamp(place_ - way, -0.3f, static_cast<float>(count()) - 0.7f);
}

void PagedList::onDragEnd(PointerEvent&) {
  dragging_ = false;
  const float way = place_ - static_cast<float>(selected_);
  // From page 0, place 0.2 goes to page 1 and place 2.6 to page 3; backwards it is one page at a
  // time. After a shorter way onLateFrame() slides back.
  if (std::abs(way) > kSwipePart) goTo(way > 0 ? std::max(selected_ + 1, towardZero(place_ + 0.5f)) : selected_ - 1);
}
