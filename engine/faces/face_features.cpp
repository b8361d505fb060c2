/*
 * Turns the feature words of a face into coloured shapes, sorted from back to front. FeatureReader
 * looks each word up in the book loaded from content and reads its lines in order: they enter a
 * layer, include another feature or describe a shape. It carries the present layer and the
 * replaced colour from line to line, so the order of reading matters. inShade() and inLight() make
 * the tones for paints here and for the painter's lighting.
 */
#include "engine/faces/face_features.h"

#include <algorithm>
#include <sstream>

#include "engine/content/content.h"
#include "engine/content/content_reader.h"
#include "engine/core/reflection.h"

// All that faces are put together from.
struct FaceFeatures {
  std::vector<std::string> layers;  // from the back to the front
  std::vector<std::string> layersOfBody;
  Dictionary<std::string, Colour> colours;
  Dictionary<std::string, std::vector<std::string>> features;

  FIELDS(layers, layersOfBody, colours, features)
};

REGISTER(FaceFeatures)

namespace {

constexpr Colour kShadeOfFaces{0.76f, 0.66f, 0.68f, 1};
constexpr Colour kLightOnFaces{1, 0.95f, 0.84f, 1};
constexpr float kPartOfLight = 0.24f;

const ContentTable<FaceFeatures> faceFeatures("faces/features");

void reportUnknown(const std::string& kind, const std::string& word) {
  ContentReader(faceFeatures.path()).fault({}, "a face asks for \"" + word + "\", which is no " + kind);
}

Contour mirrorImageOf(Contour contour) {
  for (Vector2& point : contour.points) point.x = -point.x;
  // Mirroring turns the direction of a contour round, and reversing the points restores it. It
  // also lets completeHalves() go on from where the first half ends.
  std::ranges::reverse(contour.points);
  return contour;
}

void addMirrorImages(Contours& contours) {
  // Runs over a copy, since push_back may move the contours that are being read.
  for (const Contour& contour : Contours(contours)) contours.push_back(mirrorImageOf(contour));
}

// Each contour is one half, from the middle line to the middle line.
void completeHalves(Contours& contours) {
  for (Contour& half : contours) {
    const Contour other = mirrorImageOf(half);
    // A half (0, 10), (5, 20), (0, 30) goes on with (0, 30), (-5, 20), (0, 10): down one side and
    // up the other.
    half.points.insert(half.points.end(), other.points.begin(), other.points.end());
    half.isClosed = true;
  }
}

// Gathers the shapes of one face.
class FeatureReader {
 public:
  explicit FeatureReader(const Dictionary<std::string, Colour>& colours) : colours_(colours) {}

  // "beard", or "beard:trim" for one whose first colour is another.
  void addFeature(const std::string& word) {
    const std::size_t colon = word.find(':');
    const std::vector<std::string>* lines = book_.features.find(word.substr(0, colon));
    if (!lines) return reportUnknown("feature", word);
    replacement_ = colon == std::string::npos ? "" : word.substr(colon + 1);
    // Forgotten for each word of the face, so that the next paint read becomes the one to replace.
    replaced_.clear();
    addLines(*lines);
  }

  std::vector<FaceShape> take() {
    // Stable, so within a layer the shapes keep the order of the words and lines, and later ones
    // lie on top.
    std::ranges::stable_sort(shapes_, {}, &FaceShape::layer);
    return std::move(shapes_);
  }

 private:
  void addLines(const std::vector<std::string>& lines) {
    for (const std::string& line : lines) {
      if (line.starts_with('@')) {
        enterLayer(line.substr(1));
      } else if (!line.starts_with('+')) {
        shapes_.push_back(shapeOf(line));
      } else if (const auto* included = book_.features.find(line.substr(1))) {
        // Included lines share the layer and the replacement of the feature that includes them. A
        // layer they enter stays in force afterwards.
        addLines(*included);
      } else {
        reportUnknown("feature", line);
      }
    }
  }

  void enterLayer(const std::string& name) {
    const auto layer = std::ranges::find(book_.layers, name);
    if (layer == book_.layers.end()) reportUnknown("layer", name);
    // The place in the book's list is the sorting key, so a change of that list changes what
    // covers what.
    blank_.layer = static_cast<int>(layer - book_.layers.begin());
    blank_.isOfBody = std::ranges::count(book_.layersOfBody, name) > 0;
  }

  // "hair- brush 0.8 both M4 40 Q9 37 15 41": a paint, words, and from the first capital on a path.
  FaceShape shapeOf(const std::string& line) {
    // The first M, O or R begins the path, so paints and words before it must do without these
    // capitals.
    const std::size_t path = std::min(line.find_first_of("MOR"), line.size());
    FaceShape shape = blank_;
    shape.contours = contoursOf(std::string_view(line).substr(path));
    std::istringstream words(line.substr(0, path));
    std::string word;
    words >> word;
    shape.colour = colourOf(word);
    while (words >> word) {
      if (word == "solid")
        shape.isSolid = true;
      else if (word == "within")
        shape.isWithin = true;
      else if (word == "both")
        addMirrorImages(shape.contours);
      else if (word == "half")
        completeHalves(shape.contours);
      else if (word == "soft")
        words >> shape.blur;
      else if (word == "pen" || word == "brush")
        words >> shape.lineWidth;
      else
        reportUnknown("word for a shape", word);
      if (word == "brush") shape.nib = Nib::Brush;
    }
    return shape;
  }

  // "skin--/40": twice in the shade, and 40 in a hundred opaque.
  Colour colourOf(const std::string& paint) {
    const std::size_t endOfName = std::min(paint.find_first_of("+-/"), paint.size());
    std::string name = paint.substr(0, endOfName);
    // For "beard:trim" with a first paint "hair-", "hair" is remembered. Later paints such as
    // "hair--" then use "trim" too, with their own signs, while other names stay as they are.
    if (replaced_.empty()) replaced_ = name;
    if (name == replaced_ && !replacement_.empty()) name = replacement_;

    Colour colour = colourCalled(name);
    for (std::size_t place = endOfName; place < paint.size(); ++place) {
      // The opacity ends the paint, so signs for light and shade must stand before the slash.
      if (paint[place] == '/') return colour.withAlpha(static_cast<float>(std::atoi(&paint[place + 1])) / 100);
      colour = paint[place] == '-' ? inShade(colour) : inLight(colour);
    }
    return colour;
  }

  Colour colourCalled(const std::string& name) const {
    // The face's own colours go before the common ones, and a written "#" colour is tried last.
    if (const Colour* own = colours_.find(name)) return *own;
    if (const Colour* common = book_.colours.find(name)) return *common;
    const auto written = name.starts_with('#') ? Colour::parse(name) : std::nullopt;
    if (!written) reportUnknown("colour", name);
    return written.value_or(Colour());
  }

  const FaceFeatures& book_ = faceFeatures();
  // Refers to the caller's dictionary, which must outlive the reader.
  const Dictionary<std::string, Colour>& colours_;
  FaceShape blank_;  // of the present layer
  std::string replaced_, replacement_;
  std::vector<FaceShape> shapes_;
};

}  // namespace

std::vector<FaceShape> shapesOfFeatures(std::string_view names, const Dictionary<std::string, Colour>& colours) {
  FeatureReader reader(colours);
  std::istringstream words{std::string(names)};
  for (std::string word; words >> word;) reader.addFeature(word);
  return reader.take();
}

Colour inShade(const Colour& colour) {
  // The factor's opacity is 1, so that of the colour is kept. A red of 0.5 becomes 0.38.
  return colour * kShadeOfFaces;
}

Colour inLight(const Colour& colour) {
  // The light takes on the colour's own opacity, so the mixing leaves it unchanged. A red of 0.5
  // becomes 0.62.
  return lerp(colour, kLightOnFaces.withAlpha(colour.a), kPartOfLight);
}
