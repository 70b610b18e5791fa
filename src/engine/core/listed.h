#pragma once

#include <cstddef>
#include <vector>

namespace lumo {

// Keeps a list of all objects of a class that exist: class Camera : public Component, public Listed<Camera>. Its order
// is the same in each run, but has no meaning.
template <class T>
class Listed {
 public:
  static size_t Count() { return All().size(); }
  static T* At(size_t index) { return static_cast<T*>(All()[index]); }

 protected:
  Listed() : index_(All().size()) { All().push_back(this); }
  Listed(const Listed&) = delete;
  Listed& operator=(const Listed&) = delete;
  ~Listed() {
    All().back()->index_ = index_;
    All()[index_] = All().back();
    All().pop_back();
  }

 private:
  static std::vector<Listed*>& All() {
    static auto& all = *new std::vector<Listed*>;  // outlives every static object
    return all;
  }
  size_t index_;
};

}  // namespace lumo
