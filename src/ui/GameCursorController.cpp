#include "ui/GameCursorController.h"

CLASS(GameCursorController, Component, normalCursor, cursors);
