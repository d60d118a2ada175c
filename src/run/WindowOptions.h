#pragma once

// The player's own choice of how the game's window is seen. Without a window nothing happens.
namespace WindowOptions {
void SetFullscreen(bool isFullscreen);
void SetSize(int width, int height);
// While he hasn't chosen, the options say how the window is.
void FollowWindow();
// When options are read: at first the window follows them; later they follow what was chosen meanwhile.
void Apply();
// While the options are open: how the window was before, for those who cancel.
void Remember();
void GoBack();
// Alt and Return together.
void SwitchByKeys();
}  // namespace WindowOptions
