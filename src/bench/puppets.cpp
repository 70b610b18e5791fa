/*
 * Lets ten puppets dance in view of one camera and prints how many frames a second are drawn, and
 * the draw calls of the last frame. The two seconds before the clock starts keep loading and the
 * first frames out of the figure.
 */
#include "bench/puppets.h"

#include <chrono>
#include <cstdio>

#include "engine/draw/draw_list.h"
#include "engine/engine.h"
#include "engine/player/player.h"
#include "engine/puppet/puppet.h"

namespace lumo {

void MeasurePuppets() {
  AppOptions options = Player::Quiet();
  options.draws = true;
  Player player(options);
  SceneObject::Create("Camera")->Add<Camera>()->object->tag = "MainCamera";
  int count = 0;
  for (auto name : {"Mum", "Dad", "Santa", "PapaBear", "Grandma", "Leo", "Zuri", "Guide", "Cat", "Dog"}) {
    Ref<Puppet> puppet = SceneObject::Create(name)->Add<Puppet>();
    puppet->design = Assets::Find<PuppetDesign>(name);
    // Two rows of five: count 7 stands at x 0 in the lower row.
    puppet->SetPosition(Vec2{count % 5 * 5.0f - 10, count < 5 ? -1.2f : -7.4f});
    puppet->Loop("dance");
    ++count;
  }
  player.Wait(2);
  constexpr int kFrames = 240;
  const auto start = std::chrono::steady_clock::now();
  player.Step(kFrames);
  const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
  std::printf("puppets_fps %.4g frames_a_second\n", kFrames / passed.count());
  std::printf("puppets_calls %d calls\n", DrawCallsOfLastFrame());
}

}  // namespace lumo
