/*
 * Turns one named window, or a sheet of icons or faces, into a PNG from the command line. The
 * arguments give the name, the output file and optionally a size; the size sets both the layout
 * and the picture, so the two agree. The chosen object is built under a single canvas, told to
 * show itself and run through a fixed number of frames. Only then are the widgets drawn in
 * software and written out. The exit code is 0 once the file is written, 1 when opening, running
 * or writing fails, and 2 for bad arguments.
 */
#include <cstdio>
#include <string>

#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/faces/face.h"
#include "engine/faces/face_picture.h"
#include "engine/platform/window.h"
#include "engine/text/strings.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/drawing/software_picture.h"
#include "engine/widgets/drawing/theme.h"
#include "engine/widgets/plain_widgets.h"
#include "engine/widgets/plain_window.h"

// Shows what a window looks like without starting the game:
//   build/window_picture TraderWindow trader.png 1920x1080
// The name is that of its class or of a template; all others stay away. "icons" shows every icon there is, and
// "icons:Food_Bananas,Weapons_Ax" those of certain things; "faces" and "faces:Owen,Jill" do the same for people.

namespace {

// A fixed step, so the picture doesn't depend on how long a frame really takes: 20 frames of 1/30
// come to about 0.67 seconds after "Show".
constexpr double kFrame = 1.0 / 30;
constexpr int kFrames = 20;  // until whatever opens is open
constexpr Colour kWorld{0.31f, 0.34f, 0.27f, 1};

Object& showIcons(const std::string& names, Object& canvas) {
  std::vector<std::string> things;
  if (names.empty()) {
    for (const auto& [icon, shapes] : iconBook().icons) things.push_back(icon);
  }
  // Asked-for names keep their order and repeats; empty pieces, as from a trailing comma, get no
  // slot.
  for (const std::string& name : split(names, ",")) {
    if (!name.empty()) things.push_back(name);
  }
  Image& sheet = plainImage(canvas, "Icons", "window");
  sheet.rectangle().fill(20);
  Flow& flow = sheet.object().add<Flow>();
  flow.setPadding(Padding::all(30));
  flow.setSpacing({10, 10});
  for (const std::string& thing : things) {
    Image& slot = plainImage(sheet.object(), thing, "slot");
    slot.object().add<LayoutHint>().set({130, 140});
    Image& icon = plainImage(slot.object(), "Icon", thing);
    icon.rectangle().fill();
    // Leaves room for the name: of a slot 130 by 140 the icon gets 110 by 100, starting at 34,
    // just past the label's 4 to 32.
    icon.rectangle().setCorners({10, 34}, {-10, -6});
    Label& label = plainLabel(slot.object(), "Name", thing);
    label.rectangle().setAnchors({0, 0}, {1, 0});
    label.rectangle().setCorners({4, 4}, {-4, 32});
    label.setAlign(TextAlign::Centre, TextPlace::Middle);
    label.setFits(true, 10);
  }
  return sheet.object();
}

// As large as lets them all be seen.
Object& showFaces(const std::string& names, Object& canvas) {
  std::vector<Face*> faces = loadAssets<Face>("templates/DialogueModels");
  const std::vector<std::string> wanted = split(names, ",");
  // Faces stay in the order they were loaded, and a name that matches none is passed over
  // silently.
  if (!names.empty())
    std::erase_if(faces, [&](Face* face) { return !std::ranges::count(wanted, face->object().name()); });
  // Four faces give ceil(sqrt(2)) = 2 rows and a height of 500; two give one row, where 1000 is
  // cut to 650.
  const float rows = std::ceil(std::sqrt(static_cast<float>(faces.size()) / 2));
  const float height = std::min(650.0f, 1000 / rows);

  Image& sheet = plainImage(canvas, "Faces", "window");
  sheet.rectangle().fill(20);
  sheet.object().add<Flow>().setPadding(Padding::all(10));
  for (Face* face : faces) {
    Object& place = createObject("Face", &sheet.object());
    place.add<FacePicture>().setFace(face);
    place.add<LayoutHint>().set({height * Face::kWidthOfBust, height});
    plainLabel(place, "Name", face->object().name()).setAlign(TextAlign::Centre, TextPlace::Bottom);
    // Finds the label just made by its name, so both strings must change together.
    needRectangle(*place.child("Name")).fill();
  }
  return sheet.object();
}

Object& open(const std::string& name, Object& canvas) {
  // Skips "icons:" or "faces:", six characters each; the min keeps a bare "icons" within bounds
  // and leaves nothing chosen, which means all.
  const std::string chosen = name.substr(std::min(name.size(), std::size_t{6}));
  if (name.starts_with("icons")) return showIcons(chosen, canvas);
  if (name.starts_with("faces")) return showFaces(chosen, canvas);
  // A template wins over a class of the same name.
  if (Object* stored = loadTemplate(name)) return instantiate(*stored, &canvas);
  return makeWindow(name, canvas);
}

}  // namespace

int main(int count, char** words) {
  int width = 1920, height = 1080;
  // Both numbers must be read, so "1920" alone ends in the usage line.
  if (count < 3 || (count > 3 && std::sscanf(words[3], "%dx%d", &width, &height) != 2)) {
    std::fputs("window_picture NAME FILE.png [WIDTHxHEIGHT]\n", stderr);
    return 2;
  }
  Run run;
  scenes().setSource(std::make_shared<ContentSceneSource>());
  setWindowSize({static_cast<float>(width), static_cast<float>(height)});
  Object& canvas = createObject("Canvas").add<Canvas>().object();
  try {
    Object& window = open(words[1], canvas);
    run.frame(kFrame);
    window.call("Show");
    for (int frame = 0; frame < kFrames; ++frame) run.frame(kFrame);
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
  }
  if (writePng(drawInSoftware(drawWidgets(), width, height, kWorld), words[2])) return 0;
  std::fprintf(stderr, "%s can't be written\n", words[2]);
  return 1;
}
