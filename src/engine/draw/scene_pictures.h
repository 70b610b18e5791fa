#pragma once

#include <cstdint>

namespace lumo {

class Object;
class Scene;
class SceneObject;
class Sprite;

// The pictures of a scene are there when it opens, and stay until another scene needs their room. Nobody has to name
// them: they are those that fields, templates and code find by name, and what renderers show, hidden ones too. Data
// assets are catalogues, of which little is seen: what they name is read when a renderer has it.

// A view is a scene from the moment in which it is read. Its number orders them by age.
int BeginView();
void EndView(const Scene& left);                  // if it was the newest, the one below it is that now
void WantShaderOf(const Object* found);           // if it is a material; those of catalogues, too
void WantPicturesOf(const Object* found);         // a sprite, a puppet's design, a material ...
void WantWholePicture(const Sprite& sprite);      // it will be seen in its full size, or printed
void WantPicturesBelow(const SceneObject& root);  // hidden or asleep as it may be
void WantShownPictures();                         // of all renderers that show something new

// Whether all that is wanted is on the card; always, while the app doesn't draw. Who makes a whole page of pictures
// while the game goes on waits for it: co_await Until(ArePicturesThere);
bool ArePicturesThere();

// The last frame in which something named a picture that nothing had named before.
int64_t LastFrameWithNewPictures();

}  // namespace lumo
