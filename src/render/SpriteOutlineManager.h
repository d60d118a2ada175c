#pragma once
#include "core/IntVector2.h"
#include "core/Question.h"
#include "engine/Core.h"

class Material;
class spkBaseSprite;
class spkSprite;

// NORMAL draws all sides at once, ZODOV four copies with the cosmic look of some players, whose texture the caller
// adds.
ENUM(SpriteOutlineManagerOutlineType, NORMAL = 0, ZODOV = 1);

// Gives sprites an outline of one pixel: child sprites that follow them.
struct SpriteOutlineManager {
    using OutlineType = SpriteOutlineManagerOutlineType;

    // Whether the current floor wants none.
    static constinit inline Question<bool()> AreOff{[] { return false; }};

    // Takes the place of an earlier one. The outline lies zOffset behind the sprite; what is darker than the cutoff
    // gets none.
    static void AddOutlineToSprite(spkBaseSprite* targetSprite, Color outlineColor, float zOffset = 0.4f,
                                   float luminanceCutoff = 0, OutlineType outlineType = OutlineType::NORMAL);
    // Four copies, one for each side, of the sprite type T.
    template <class T = spkSprite>
    static void AddOutlineToSprite(spkBaseSprite* targetSprite, Color outlineColor,
                                   Material* overrideOutlineMaterial = nullptr) {
        AddOutlineToSprite<T>(targetSprite, outlineColor, 0.4f, 0, overrideOutlineMaterial);
    }
    template <class T = spkSprite>
    static void AddOutlineToSprite(spkBaseSprite* targetSprite, Color outlineColor, float zOffset,
                                   float luminanceCutoff, Material* overrideOutlineMaterial = nullptr) {
        AddCopies(ClassInfoOf<T>, targetSprite, outlineColor, zOffset, luminanceCutoff, overrideOutlineMaterial, false);
    }
    // The copies keep the scale of the sprite's object.
    template <class T = spkSprite>
    static void AddScaledOutlineToSprite(spkBaseSprite* targetSprite, Color outlineColor, float zOffset = 0.4f,
                                         float luminanceCutoff = 0) {
        AddCopies(ClassInfoOf<T>, targetSprite, outlineColor, zOffset, luminanceCutoff, nullptr, true);
    }
    // One side only, which stands beside any others.
    template <class T = spkSprite>
    static void AddSingleOutlineToSprite(spkBaseSprite* targetSprite, IntVector2 pixelOffset, Color outlineColor,
                                         float zOffset = 0.4f, float luminanceCutoff = 0) {
        AddSide(ClassInfoOf<T>, targetSprite, pixelOffset, outlineColor, zOffset, luminanceCutoff);
    }
    static void UpdateSingleOutlineSprite(spkBaseSprite* targetSprite, IntVector2 newPixelOffset);
    static void RemoveOutlineFromSprite(spkBaseSprite* targetSprite, bool deparent = false);

    static bool HasOutline(const spkBaseSprite* targetSprite);
    // One, or four of which some may be null. Empty without an outline.
    static std::vector<spkBaseSprite*> GetOutlineSprites(const spkBaseSprite* targetSprite);
    // Null without an outline.
    static Material* GetOutlineMaterial(const spkBaseSprite* targetSprite);
    static void ToggleOutlineRenderers(spkBaseSprite* targetSprite, bool value);
    // Returns the layer that the outline had, or -1 without one.
    static int ChangeOutlineLayer(spkBaseSprite* targetSprite, int targetLayer);

    // After the sprite got another texture.
    static void ForceUpdateOutlineMaterial(spkBaseSprite* outlineSprite, spkBaseSprite* sourceSprite);
    static void ForceRebuildMaterial(spkBaseSprite* outlineSprite, spkBaseSprite* sourceSprite, Color color,
                                     float luminanceCutoff = 0);

private:
    static void AddCopies(const ClassInfo& spriteType, spkBaseSprite* targetSprite, Color outlineColor, float zOffset,
                          float luminanceCutoff, Material* overrideOutlineMaterial, bool isScaled);
    static void AddSide(const ClassInfo& spriteType, spkBaseSprite* targetSprite, IntVector2 pixelOffset,
                        Color outlineColor, float zOffset, float luminanceCutoff);
};
