#pragma once

// What a playtester plays with.
enum class PlaytestHands { Pad, Thumbs, Keys };
