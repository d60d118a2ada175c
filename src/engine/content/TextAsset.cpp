/*
 * Turns the bytes of a .txt file into a text asset, without the mark that some editors put before
 * UTF-8 text.
 */
#include "engine/content/TextAsset.h"

#include "engine/content/AssetLoader.h"

CLASS(TextAsset, Asset);
ASSET_FILES("txt", TextAsset, TextAsset::FromBytes);

Ref<TextAsset> TextAsset::FromBytes(std::string_view bytes, std::string_view) {
    constexpr std::string_view byteOrderMark = "\xef\xbb\xbf";
    if (bytes.starts_with(byteOrderMark)) bytes.remove_prefix(byteOrderMark.size());
    Ref<TextAsset> asset = New<TextAsset>();
    asset->m_text = bytes;
    return asset;
}
