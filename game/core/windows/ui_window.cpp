/*
 * Opens and closes windows and turns their pages. DoShow and DoHide switch isVisible_ at once and
 * then start clip, sound, input limits and events; what lies on a closing window stays active
 * until its clip is over and Leave runs. A page is a window too: when it is shown it reports to
 * its parent, which hides the other pages and opens itself if it was closed. Show and Hide may put
 * this off through one waiting routine, and the clips share a second one.
 */
#include "game/core/windows/ui_window.h"

#include "engine/animation/clip_player.h"
#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/widget_group.h"
#include "game/core/windows/input_manager.h"

REGISTER(Framework::General::UI::UIWindow)
REGISTER(Framework::General::UI::UIWindowPage)

namespace Framework::General::UI {

namespace {

constexpr int kAfterAllElse = 2'000'000;
constexpr float kRestAfterClip = 0.1f;  // seconds

}  // namespace

// The deeper a window lies, the lower its number: with three objects above it 1'999'997, at the
// top 2'000'000.
int UIWindow::startOrder() const {
  int depth = 0;
  for (const Object* above = object().parent(); above; above = above->parent()) ++depth;
  return kAfterAllElse - depth;
}

void UIWindow::onCreate() {
  if (resetPositionOnStart) {
    if (Rectangle* rectangle = rectangleOf(object())) rectangle->setOffset({});
  }
  // Windows outlive scenes, so those with hideOnStart are closed again whenever one is loaded.
  scenes().sceneLoaded.add(this, [this](Scene&) { LevelStart(); });
  followParentWindow();
}

void UIWindow::onStart() {
  // Whoever opened it before its first frame wants to see it.
  if (!isVisible_) LevelStart();
}

void UIWindow::onDestroy() {
  removeInputLimits();
}

void UIWindow::LevelStart() {
  if (hideOnStart) HideFirst();
}

// Once: windows live on from scene to scene, and so does what they have subscribed to.
void UIWindow::followParentWindow() {
  Object* const above = object().parent();
  UIWindow* const parent = above ? above->findAbove<UIWindow>(Inactive::Include) : nullptr;
  if (!parent || followsParent_) return;
  followsParent_ = true;
  // Only passes the event on: this window's isVisible_ stays as it is. When the parent hides,
  // however, this window really closes.
  parent->OnShow.add(this, [this] { OnShow(); });
  parent->OnHide.add(this, &UIWindow::hideWithParent);
}

// Closes without clip, sound, actions or OnHide, since nobody has seen the window open. The
// running clip routine is stopped as well, so that nothing is left to finish later.
void UIWindow::HideFirst() {
  isVisible_ = false;
  animating_.stop();
  removeInputLimits();
  SetChildrenActive(false);
}

void UIWindow::SetChildrenActive(bool active) {
  // A copy, because a child that wakes or goes to sleep may run code that changes the list.
  const std::vector<Object*> children = object().children();
  for (Object* child : children) child->setActive(active);
  // The window's own object stays active, so its own widgets have to be switched one by one.
  for (Widget* widget : object().findAll<Widget>()) widget->setEnabled(active);
}

// The first marked page wins if several are marked; null if none is.
UIWindowPage* UIWindow::defaultPage() const {
  for (const auto& page : _pages) {
    if (page && page->isDefaultPage) return page;
  }
  return nullptr;
}

void UIWindow::Show(float waitTime) {
  // A new call replaces one that still waits, be it a show or a hide.
  waiting_.stop();
  if (waitTime <= 0) return DoShow(true);
  if (UIWindowPage* page = defaultPage()) page->DoShow(true);
  waiting_ = start(showLater(waitTime));
}

Routine UIWindow::showLater(float waitTime) {
  co_await realSeconds(waitTime);
  DoShow(true);
}

void UIWindow::Hide(float waitTime) {
  waiting_.stop();
  if (waitTime <= 0) return DoHide();
  waiting_ = start(hideLater(waitTime));
}

Routine UIWindow::hideLater(float waitTime) {
  co_await realSeconds(waitTime);
  DoHide();
}

void UIWindow::Toggle() {
  isVisible_ ? DoHide() : DoShow(true);
}

void UIWindow::DoShow(bool resetCurrentPage) {
  if (isVisible_) return;
  // Set before the page opens: the page reports back through NotifyChildShown, which calls
  // DoShow(false) on this window. That call must find it visible and return, or clip, sound and
  // events would come twice.
  isVisible_ = true;
  setLocked(false);
  SetChildrenActive(true);
  if (resetCurrentPage) {
    currentPage_ = defaultPage();
    if (currentPage_) currentPage_->DoShow(true);
  }
  Play(_showAnimation, nullptr);
  PlaySound(showAudioClip);
  notifyShown();
}

void UIWindow::notifyShown() {
  if (blockUIInput) InputManager::LimitUIInputTo(object());
  if (blockPlayerInput) InputManager::LimitPlayerInputTo(object());
  onShowActions(*this);
  OnShow();
}

void UIWindow::DoHide() {
  if (!isVisible_) return;
  isVisible_ = false;
  // The children stay active while the hide clip runs, so the lock is what keeps them from being
  // used. DoShow undoes it.
  lock();
  Play(_hideAnimation, &UIWindow::Leave);
  PlaySound(hideAudioClip);
  // Given back at once and not after the clip, so other windows can be used while this one is
  // still fading from view.
  removeInputLimits();
  onHideActions(*this);
  OnHide();
}

// Play calls this when the hide clip is over, or directly when there is none.
void UIWindow::Leave() {
  if (!isVisible_) SetChildrenActive(false);
}

void UIWindow::removeInputLimits() {
  if (blockUIInput) InputManager::RemoveUIInputLimit(object());
  if (blockPlayerInput) InputManager::RemovePlayerInputLimit(object());
}

void UIWindow::setLocked(bool locked) {
  if (auto* group = object().find<WidgetGroup>()) group->setInteractive(!locked);
}

// Plays a clip and calls whenDone after it. A clip of 0.5 seconds leads to the call after 0.6 real
// seconds; with no player, an empty name or an unknown clip it comes at once. The earlier routine
// is stopped first, so a window reopened while it closes is not emptied by the old Leave.
void UIWindow::Play(const std::string& clip, void (UIWindow::*whenDone)()) {
  animating_.stop();
  auto* player = object().find<ClipPlayer>();
  const Clip* found = player && !clip.empty() ? player->clip(clip) : nullptr;
  if (!found) {
    // Otherwise the clip of the opposite movement could run on.
    if (player) player->stop();
    if (whenDone) (this->*whenDone)();
    return;
  }
  player->play(clip);
  animating_ = start(waitForClip(found->length + kRestAfterClip, whenDone));
}

Routine UIWindow::waitForClip(float length, void (UIWindow::*whenDone)()) {
  co_await realSeconds(length);
  if (whenDone) (this->*whenDone)();
}

void UIWindow::PlaySound(const AudioClipInfo& clip) {
  if (!clip.audioClip) return;
  auto* source = object().find<SoundSource>();
  if (!source) {
    source = &object().add<SoundSource>();
    source->group = loadAsset<MixerGroup>("sounds/effects");
  }
  clip.Play(*source);
}

void UIWindow::NotifyChildShown(UIWindowPage& page) {
  // Set before the others are hidden, since the current page is the one that is spared.
  currentPage_ = &page;
  HideAllPagesExceptCurrent();
  // False, because a reset would turn from the page just opened to the default one.
  DoShow(false);
}

void UIWindow::HideAllPagesExceptCurrent() {
  // A copy, as hiding a page raises events whose listeners might change the list.
  const auto pages = _pages;
  for (const auto& page : pages) {
    if (page && page != currentPage_) page->DoHide();
  }
}

UIWindow* UIWindow::find(std::string_view windowName) {
  for (UIWindow* window : findEvery<UIWindow>(Inactive::Include)) {
    if (window->windowName == windowName) return window;
  }
  return nullptr;
}

UIWindow* UIWindowPage::windowParent() const {
  if (!_windowParent && object().parent()) _windowParent = object().parent()->findAbove<UIWindow>(Inactive::Include);
  return _windowParent;
}

void UIWindowPage::onCreate() {
  UIWindow::onCreate();
  // Pages enter in the order in which they are created, and defaultPage searches in that order.
  if (windowParent()) windowParent()->_pages.emplace_back(this);
  if (myButton) myButton->tapped.add(this, &UIWindowPage::Open);
}

void UIWindowPage::Open() {
  // The flag only holds back the button; code can still show the page.
  if (_isEnabled) DoShow(true);
}

void UIWindowPage::notifyShown() {
  // The page's own actions and listeners come first, then the parent turns away from the other
  // pages.
  UIWindow::notifyShown();
  if (windowParent()) windowParent()->NotifyChildShown(*this);
}

UIWindow* UIWindowField::window() {
  if (!_window && useDynamicSearch) _window = UIWindow::find(name);
  return _window;
}

UIWindow* windowOf(const Component& component) {
  return component.object().find<UIWindow>();
}

}  // namespace Framework::General::UI
