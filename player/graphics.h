#pragma once

#include <functional>
#include <memory>
#include <string>

namespace Ogre {
class Camera;
class Log;
class RenderWindow;
class Root;
class SceneManager;
class Viewport;
}  // namespace Ogre

class EarlyStart;
class Materials;
class SmoothEdges;
class Textures;
class Window;

// The renderer inside the game's window: OpenGL on desktops, or the embedded kind that phones have.
class Graphics {
 public:
  enum class Kind { Desktop, Embedded };

  // `samples` for each pixel smooth the edges: 0, 2, 4 or 8.
  Graphics(Window& window, Kind kind, int samples);
  ~Graphics();

  Ogre::SceneManager& scene() { return *scene_; }
  Ogre::Camera& camera() { return *camera_; }
  Ogre::RenderWindow& target() { return *target_; }
  // Where the world is drawn: in the window, or in a texture on its way there.
  Ogre::Viewport& worldView();
  // In one pass over the finished world, unless several samples do it.
  void setSmoothEdges(bool smooth);
  bool isSoftware() const { return earlyStart_ != nullptr; }
  Materials& materials() { return *materials_; }
  Textures& textures() { return *textures_; }
  Kind kind() const { return kind_; }

  void resize(int width, int height);
  // A software renderer is left alone with the picture: it is shown before the next one, or when somebody asks for it.
  // What the game does meanwhile costs no time.
  void draw();
  void show();
  std::size_t trianglesDrawn();  // of the world, in the last picture
  // What the window shows now, as a PNG file.
  void savePicture(const std::string& file);

 private:
  void loadRenderer();

  Kind kind_;
  int samples_;
  std::unique_ptr<EarlyStart> earlyStart_;  // only for a software renderer
  bool isShown_ = true;
  std::unique_ptr<Ogre::Root> root_;
  Ogre::RenderWindow* target_ = nullptr;
  Ogre::SceneManager* scene_ = nullptr;
  Ogre::Camera* camera_ = nullptr;
  std::unique_ptr<Materials> materials_;
  std::unique_ptr<Textures> textures_;
  std::unique_ptr<SmoothEdges> smoothEdges_;
};
