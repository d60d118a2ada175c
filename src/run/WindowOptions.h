#pragma once

// The player's own choice of how the game's window is seen. Without a window nothing happens.
namespace WindowOptions {
void SetFullscreen(bool isFullscreen);
void SetSize(int width, int height);
// While he hasn't chosen, the options say how the window is.
void FollowWindow();
// When options are read: at the first start on a device the window follows them; later they follow the window.
void Apply();
// When the options are opened, and when somebody cancels: what he has chosen since is undone.
void Remember();
void GoBack();
// Alt and Return together.
bool AreSwitchKeysPressed();
void SwitchByKeys();
}  // namespace WindowOptions
