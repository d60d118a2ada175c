/*
 * Fetches a picture in a coroutine and hands it to whichever of two kinds of widget the object
 * has. m_url holds the latest wish, and an answer is shown only while it still matches, so a late
 * one can't replace a newer picture.
 */
#include "app/UINetworkIcon.h"

#include "app/GameEntry.h"
#include "core/CoroutineComponent.h"
#include "engine/gfx/Sprite.h"
#include "engine/web/WebRequest.h"
#include "engine/widgets/Image.h"
#include "guikit/qvTextureSprite.h"
#include "run/ResourceManager.h"

CLASS(UINetworkIcon, Component);

void UINetworkIcon::LoadImageByWeb(const std::string& url) {
    m_url = url;
    if (url.empty()) {
        Log::Message("url为空,用默认图标");
        Show(ResourceManager::GetPlayerSkinUISprite("defaultIcon"));
    } else {
        GameEntry::Coroutine()->Run(Load(this, url));
    }
}

void UINetworkIcon::Show(Sprite* picture) {
    if (auto* image = GetComponent<Image>())
        image->SetSprite(picture);
    else if (auto* page = GetComponent<qvTextureSprite>(); page && picture)
        page->SetTexture(picture->texture);
}

// The address comes by value and the icon as a Ref because both are used after the wait, when the
// caller's string may be gone and the icon too.
FreeRoutine UINetworkIcon::Load(Ref<UINetworkIcon> icon, std::string url) {
    Ref<WebRequest> request = WebRequest::Get(url);
    co_await request->Send();
    // Meanwhile a row of a list may show somebody else.
    if (request->Result() != WebResult::Success || !icon || icon->m_url != url) co_return;
    // A DataError ends here in the log before Show is reached, so the old picture stays.
    try {
        Ref<Texture> texture = Texture::FromImage(request->Text(), url);
        texture->filter = TextureFilter::Linear;
        icon->Show(New<Sprite>(texture.Get()));
    } catch (const DataError& error) {
        Log::Message("{0}", error.text);
    }
}
