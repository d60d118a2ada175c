#pragma once
#include <string>

#include "engine/Core.h"

class qvGUIManager;

// Between the sprite kit's units and the GUI kit's. p2u is the GUI's world units for a pixel.
struct GameUIUtility {
    // Makes a sprite of the world appear in the GUI as large as in the game.
    static float GetCurrentSPK_QVScale(qvGUIManager* manager);
    static Vector2 SPKtoQV(Vector2 input, float p2u) { return input * (p2u * 64); }
    static Vector2 QVtoSPK(Vector2 input, float p2u) { return input / (p2u * 64); }
    // In the HUD, as it is scaled now.
    static Vector2 SPKtoQV(Vector2 input);
    // To whole pixels.
    static Vector3 QuantizeUIPosition(Vector3 input);
};

// The texts of whole numbers.
struct IntToStringSansGarbage {
    static std::string GetStringForInt(int input) { return std::to_string(input); }
};
