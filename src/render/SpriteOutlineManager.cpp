#include "render/SpriteOutlineManager.h"

#include "render/spkSprite.h"

void SpriteOutlineManager::AddOutlineToSprite(spkBaseSprite* targetSprite, Color outlineColor, float zOffset,
                                              float luminanceCutoff, OutlineType outlineType) {
    NotBuiltYet();
}
void SpriteOutlineManager::AddSingleOutlineToSprite(spkBaseSprite* targetSprite, IntVector2 pixelOffset,
                                                    Color outlineColor, float zOffset, float luminanceCutoff) {
    NotBuiltYet();
}
void SpriteOutlineManager::UpdateSingleOutlineSprite(spkBaseSprite* targetSprite, IntVector2 newPixelOffset) {
    NotBuiltYet();
}
void SpriteOutlineManager::RemoveOutlineFromSprite(spkBaseSprite* targetSprite, bool deparent) { NotBuiltYet(); }
bool SpriteOutlineManager::HasOutline(const spkBaseSprite* targetSprite) { return NotBuiltYet(); }
std::vector<spkBaseSprite*> SpriteOutlineManager::GetOutlineSprites(const spkBaseSprite* targetSprite) {
    return NotBuiltYet();
}
Material* SpriteOutlineManager::GetOutlineMaterial(const spkBaseSprite* targetSprite) { return NotBuiltYet(); }
void SpriteOutlineManager::ToggleOutlineRenderers(spkBaseSprite* targetSprite, bool value) { NotBuiltYet(); }
int SpriteOutlineManager::ChangeOutlineLayer(spkBaseSprite* targetSprite, int targetLayer) { return NotBuiltYet(); }
void SpriteOutlineManager::ForceUpdateOutlineMaterial(spkBaseSprite* outlineSprite, spkBaseSprite* sourceSprite) {
    NotBuiltYet();
}
void SpriteOutlineManager::ForceRebuildMaterial(spkBaseSprite* outlineSprite, spkBaseSprite* sourceSprite, Color color,
                                                float luminanceCutoff) {
    NotBuiltYet();
}
void SpriteOutlineManager::AddCopies(const ClassInfo& spriteType, spkBaseSprite* targetSprite, Color outlineColor,
                                     float zOffset, float luminanceCutoff, Material* overrideOutlineMaterial,
                                     bool isScaled) {
    NotBuiltYet();
}
