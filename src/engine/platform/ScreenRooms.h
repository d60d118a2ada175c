#pragma once
#include <SDL2/SDL_rect.h>

#include <vector>

struct SDL_Window;

// Where the screens have room for the window at this moment, beside their panels. None while all are off.
std::vector<SDL_Rect> ScreenRooms(SDL_Window* window);
