#pragma once
#include <sys/types.h>

#include <string>

// The next error in the log that contains this text is expected; the test fails when it doesn't come.
void ExpectError(std::string text);

// A port that no other test uses at the same time.
int OwnPort();

// Goes on in two processes, as fork() does. The new one gets 0; it is another device, with files of its own, and ends
// with the test.
pid_t StartDevice();

// Advances the world by frames of 1/60 s, without drawing.
void RunFrames(int count = 1);
// From now on, until the test's end, a second has so many frames.
void SetFrameRate(int rate);
// As many frames as that takes.
void RunSeconds(float seconds);
