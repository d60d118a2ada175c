/*
 * Hands back what NotBuiltYet() gives, whatever the text or scene.
 */
#include "net/TextCheckService.h"

Task<std::string> TextCheckService::TextCheckQuery(std::string text, TextCheckSceneType sceneType) {
    return NotBuiltYet();
}
