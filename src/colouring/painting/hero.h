#pragma once

#include "engine/layers/layered_picture.h"

namespace lumo::Colouring {

// Who a finished page is about. He blinks and does something, as a picture of his own in the child's colours: it is
// cut out of the page, and again where the paint changes.
class Hero : public Component {
  FIELDS(Component)
  void Init(const LayeredPicture& picture, const Ref<SpriteRenderer>& page);
  void ComeAlive(const std::string& act);  // a state of his animation
  void BeEaten(const Rect& treat);         // bite by bite meanwhile; then there is more of it
  void CutOut(const Rect& pixels) const;   // of the page; while he is up

 private:
  struct Cut {
    Ref<RenderTexture> picture;
    Ref<Material> material;
  };
  Cut MakeCut(bool isHero, const Sprite& behind) const;
  Vec4 InPage(const Rect& place) const;
  Ref<SpriteRenderer> Show(const Rect& area, const Ref<Transform>& parent, int order) const;
  Ref<SceneObject> Lift();
  Routine Live(std::string act);

  Ref<SpriteRenderer> _page;
  Rect _place;
  std::vector<Rect> _eyes;
  bool _isAlive = false;
  std::vector<Cut> _cuts;             // the page without him, the hero
  std::vector<Ref<Material>> _alive;  // the page, the lids
};

// Where pixels of the page lie in the world.
Rect PlaceOf(const Rect& pixels, const SpriteRenderer& page);

}  // namespace lumo::Colouring
