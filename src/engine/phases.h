#pragma once

#include <string>

#include "engine/app.h"

// What the app calls of each service: at its start, in each frame, at its end. Only the engine includes this.
namespace lumo {

// assets, storage, network, device
void StartAssets(const AppOptions& options);
void StartStorage(const AppOptions& options);
void StartDevice(const AppOptions& options);
void UpdateStorage();  // saves preferences that changed a moment ago
void StopStorage();
void StopNetwork();
void StopAssets();  // after the scenes, and while drawing and sound still run

// window and drawing: a window, a hidden one, or none at all
void StartDrawing(const AppOptions& options);
void PollWindow();  // touches, keys, focus and size changes of the real world go to the services
void DrawFrame();
void FreeRenderTextures();  // those that are destroyed, or whose owner is
int AwaitRefresh();         // of the window's monitor, see Display
bool SaveScreen(const std::string& file);
void StopDrawing();

// touches
// What happened since the last frame becomes this frame's list. A press may wait: it is for the scene that opens.
void FixTouches(bool pressesWait = false);
bool ArePressesIgnored();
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

// The content changed: what was read of it is read again.
void ReloadPictures();
void ReloadSounds();
void ReloadTexts();
void ReloadDataAssets();

}  // namespace lumo
