#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Letters::Tracing {

// A catalogue of what can be traced, known by the name of its object.
class ShapesManager : public Component {
  FIELDS(Component, shapes, shapeLabel, instruction, shapePrefix, figures, testMode, enableTracingLimit,
         GameShapeLineWidth, GameCompoundShapeLineWidth, AlbumShapeLineWidth)
  enum class TracingMode { FILL, LINE };
  struct Entry {
    std::string symbol, strokes;
    std::string clip, picture, wordClip;  // names; a letter takes them from the alphabet
    bool enablePriorityOrder = true;
    RECORD(symbol, strokes, clip, picture, wordClip, enablePriorityOrder)

    std::string Clip() const;
    std::string WordClip() const;  // says what the picture of a letter shows
    Ref<Sprite> Picture() const;
    void PlaySound() const;  // the cat of a C says miaow
  };
  std::vector<Entry> shapes;
  std::string shapeLabel;             // key of the text that says what to write
  std::string instruction;            // the same, spoken
  std::string shapePrefix = "Shape";  // its part of the stored keys
  bool figures = false;               // closed shapes, which stand on no writing lines
  bool testMode = false;              // locked entries can be started too
  bool enableTracingLimit = true;     // a finger that leaves the shape loses its stroke
  // How wide a drawn line is beside a painted stroke: a single shape's, a text's, and one's in the album.
  float GameShapeLineWidth = 1, GameCompoundShapeLineWidth = 1, AlbumShapeLineWidth = 1;
  int lastSelectedGroup = 0;  // the entry last started

  static inline PerRun<std::string> shapesManagerReference;
  static inline PerRun<int> selectedShapeID = 0;
  static Ref<ShapesManager> Named(const std::string& name);
  static Ref<ShapesManager> GetCurrentShapesManager();

  int Count() const { return static_cast<int>(shapes.size()); }
  static int StarsFor(float seconds);            // one to three
  int IndexOf(const std::string& symbol) const;  // -1 when it has none
  const Entry& GetCurrentShape() const { return shapes.at(static_cast<size_t>(selectedShapeID)); }
  const Entry& GetNextShape() const;                                                  // the first after the last
  int GetStarsRate() const { return shapes.empty() ? 0 : collectedStars / Count(); }  // three when all have three
  int GetCollectedStars() const { return collectedStars; }
  void SetCollectedStars(int stars) { collectedStars = stars; }
  void OnWake() override { RemoveEmptyShapes(); }

 private:
  void RemoveEmptyShapes();  // those without strokes that can be read
  int collectedStars = 0;
};

// What tracing keeps from one run to the next.
class DataManager {
 public:
  static bool IsShapeLocked(int ID, const ShapesManager& shapesManager);  // the first never is
  static void SaveShapeLockedStatus(int ID, bool isLocked, const ShapesManager& shapesManager);
  static int GetShapeStars(int ID, const ShapesManager& shapesManager);
  static void SaveShapeStars(int ID, int stars, const ShapesManager& shapesManager);  // the best stay
  // The crayon that a stroke was last traced with; strokes count from 0.
  static Color GetPathColor(int ID, int stroke, Color untraced, const ShapesManager& shapesManager);
  static void SavePathColor(int ID, int stroke, Color color, const ShapesManager& shapesManager);
  static bool IsMusicMuted();
  static bool IsSFXMuted();
  static void SaveMusicMuteValue(int value);
  static void SaveSFXMuteValue(int value);
  static void ResetGame();  // of all catalogues, and nothing of the rest of the app
  static ShapesManager::TracingMode GetTracingModeValue();
  static void SaveTracingModeValue(ShapesManager::TracingMode mode);
};

}  // namespace lumo::Educational::Letters::Tracing
