#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "player/shadows.h"
#include "player/surface.h"

class Graphics;
class Model;
class ModelPicture;
struct MergedCell;

// The models in sight. Whatever stands still is merged with its neighbours into few large meshes, since a renderer
// minds the number of things more than their size; what moves is drawn by itself until it has come to rest.
class ModelPictures {
 public:
  explicit ModelPictures(Graphics& graphics);
  ~ModelPictures();

  // Takes the layers that each camera shows. A model belongs to the first camera that sees its layer.
  void update(const std::vector<int>& shownLayers, const std::vector<LampLight>& lamps);

  // For weak devices: no tufts, pebbles and litter that nobody can touch, and what stands loses its smallest parts.
  void setPlain(bool plain);

  // Of what water mirrors, one bit for each layer.
  void setMirroredLayers(int layers);

  // Takes the way from the world into the maps of shadows.
  void expectShadows(const Matrix& toMap);

  const Casters& casters() const { return casters_; }

 private:
  friend class ModelPicture;
  using Place = std::pair<int, int>;
  struct Cell;

  void follow(Model& model, ModelPicture& picture);
  void followLooks(Model& model, ModelPicture& picture);
  void putIntoCell(Vector3 place, ModelPicture& picture);
  void drawAlone(const Model& model, ModelPicture& picture, bool moved);
  bool isMirrored(const Model& model) const;
  int cameraOf(int layer) const;  // −1 when none sees it
  void rebuildChanged();
  void show(Cell& cell, const MergedCell& merged);
  const Mesh& plainMesh(ModelPicture& picture);
  std::shared_ptr<const MeshBuffers> buffers(const Model& model);

  Graphics& graphics_;
  std::map<Place, std::unique_ptr<Cell>> cells_;
  std::map<std::string, std::weak_ptr<const MeshBuffers>> buffers_;
  std::map<std::string, std::weak_ptr<const Mesh>> plainMeshes_;
  std::vector<int> shownLayers_;
  std::vector<const Surface*> movingCasters_;
  std::vector<Surface*> newCasters_;  // that stand, since this picture
  Casters casters_;
  int moving_ = 0;
  int mirroredLayers_ = -1;
  bool plain_ = false;
};
