#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/app.h"

// What the frame loop calls of each service, in the order of a frame. Only the engine includes this.
namespace lumo {

class Camera;
class Component;
class Data;
class Object;

// A stepped run waits for a thread that otherwise works beside the frames: SecondsOfWorkers counts it.
void AwaitWithinFrame(const std::function<void()>& wait);

// For what ends the process amid its own work. Components aren't told, for some would draw, and the libraries don't get
// to tidy up, for that may last for ever.
void EndAtOnce();

// assets, storage, network, device
void StartAssets(const AppOptions& options);
void StartStorage(const AppOptions& options);
void StartDevice(const AppOptions& options);
void UpdateStorage();  // saves preferences that changed a moment ago
void StopStorage();
void StopNetwork();
void FreeUnusedAssets();  // within a game: memory isn't handed back to the system, which takes half a frame
void StopAssets();        // after the scenes, and while drawing and sound still run

// window and drawing: a window, a hidden one, or none at all
void StartDrawing(const AppOptions& options);
void TurnWindow(bool upright);  // a desktop's; on a phone the hand does it
void PollWindow();              // touches, keys, focus and size changes of the real world go to the services
void RaiseWindow();             // somebody opened the app again, from elsewhere
void DrawFrame();
void SkipDrawing(bool skips);           // the screen; what is painted into textures would be lost
void DrawCamera(const Camera& camera);  // outside the frame's drawing
void FreeRenderTextures();              // those that are destroyed, or whose owner is
bool SaveScreen(const std::string& file);
void StopDrawing();

// What the keyboard types goes to the focused input field.
void TypeText(std::string_view text);
void PasteText(std::string_view text);
void EraseTyped();
void SubmitTyped();
void MoveToNextField(bool back);  // of the same pop-up, in the order of reading

// touches
// What happened since the last frame becomes this frame's list. A press may wait: it is for the scene that opens.
void FixTouches(bool pressesWait = false);
void SendPointerEvents();
void CancelAllTouches();  // focus lost

// moving things
void UpdateTweens();
void StopTweens();  // the app ends: no callbacks
void UpdateAnimators();
void UpdateParticles();
void UpdateLayout();

// sound: rendered by hand, in step with the frames, when there is no device
void StartAudio(const AppOptions& options);
void UpdateAudio(double unscaledSeconds);
void PauseAudio(bool paused);
void StopAudio();

// An object went: its tweens end without callbacks.
void EndTweensOf(const Object* object);

// The last frame in which something named a picture that nothing had named before.
int64_t LastFrameWithNewPictures();

// The content changed: what was read of it is read again.
void ReloadPictures();
void ReloadSounds();
void ReloadTexts();
void ReloadDataAssets();

// Canvases, hidden ones too, take the size of the view: after a load, before anything wakes, and in UpdateLayout.
void FitCanvases();

// "rect" of a scene object: anchors, pivot, position and size.
void ReadRect(Component& rectTransform, const Data& data, const std::string& file);

}  // namespace lumo
