#pragma once

#include <set>
#include <span>

#include "engine/engine.h"

// The helpful child is told by the game what belongs where. A real one goes by what it sees and hears. So whenever the
// helpful child drags something, the two are compared:
// - what looks as something did before belongs to the same;
// - where a place, or anything beside the places, shows one of the things to choose from, it is the right one;
// - what is put right isn't called by the name of another of them;
// - a word that names a picture stands beside it.
//
// Each family of games with things and places of its own names both in a test file, with what decides that they belong
// together, or nothing while they don't:
//
//   LOOKS(ItemBunny, [](auto& bunny) { return bunny.name; })
//   LOOKS(ItemBurrow, [](auto& burrow) { return burrow.owner; })
//
// A game in which more than looks says what is right, such as a sum, is named in `kAnswerIsElsewhere` (visitor.cpp).

namespace lumo {

// Each call tells what misleads a child, or nothing.
class SeenAndWanted {
 public:
  std::string Press(Vec2 finger);                        // in the world
  std::string Release(Vec2 finger);                      // about to let go
  std::string Hear(std::span<const std::string> lines);  // asked for as it let go

  using Marks = std::set<std::string>;  // what a child knows things by: pictures, colours and texts
  struct Choice {
    std::string wish, kind;
    Marks own;                          // of the thing in the hand, but for what all things have
    std::set<Marks> others;             // of those that belong elsewhere
    std::set<const Transform*> things;  // all that are like it
    bool IsNameOfAnother(const std::string& word) const;
  };

 private:
  std::string FindOtherWish();
  Ref<Transform> Held(Vec2 finger) const;

  std::map<std::string, std::string> wishes_;  // by look
  Vec2 pressed_;
  std::vector<std::pair<Ref<Transform>, Vec2>> under_;  // the finger, and where it was
  Choice choice_;                                       // the last one
  std::vector<std::pair<double, Marks>> given_;         // by the time
  int misnamed_ = 0;
};

struct LookedAt {
  Ref<Transform> part;
  std::string kind, wish;
};
bool AddLookRule(std::vector<LookedAt> (*findParts)());

template <class Part, auto wish>
std::vector<LookedAt> FindParts() {
  std::vector<LookedAt> parts;
  for (auto& part : FindAll<Part>()) parts.push_back({part->transform, typeid(Part).name(), wish(*part)});
  return parts;
}

}  // namespace lumo

#define LOOKS(Part, ...) static const bool looks##Part = ::lumo::AddLookRule(::lumo::FindParts<Part, __VA_ARGS__>);
