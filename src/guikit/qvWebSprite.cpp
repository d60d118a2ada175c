/*
 * Loads a picture from an address and shows it, with the loading or the error image standing in.
 * Each load takes a new number, and a download that finds a newer number after its wait ends
 * without touching the sprite or raising an event.
 */
#include "guikit/qvWebSprite.h"

#include "engine/gfx/Texture.h"
#include "engine/scene/Members.h"
#include "engine/web/WebRequest.h"

CLASS(qvWebSprite, qvTextureSprite, url, loadingImage, errorImage, autoDownload);
EVENTS(qvWebSprite, DownloadComplete, DownloadError);

void qvWebSprite::SetLoadingImage(::Texture* value) { loadingImage = value; }
void qvWebSprite::SetErrorImage(::Texture* value) { errorImage = value; }

void qvWebSprite::WhenEnabled() {
    qvTextureSprite::WhenEnabled();
    if (!texture) SetTexture(loadingImage);
    if (!texture && autoDownload) LoadImage();
}

void qvWebSprite::SetURL(const std::string& value) {
    if (url == value) return;
    url = value;
    if (autoDownload) LoadImage();
}

void qvWebSprite::LoadImage() { StartRoutine(Download(++m_lastDownload)); }

Routine qvWebSprite::Download(int number) {
    SetTexture(loadingImage);
    // Without an address the loading image stays, and no event is raised.
    if (url.empty()) co_return;
    Ref<WebRequest> request = WebRequest::Get(url);
    co_await request->Send();
    // If download 1 answers after download 2 has begun, 1 is no longer the last number and its
    // result is dropped.
    if (number != m_lastDownload) co_return;
    std::string error = request->Error();
    Ref<::Texture> picture;
    if (error.empty()) {
        try {
            picture = Texture::FromImage(request->Text(), url);
        } catch (const DataError& fault) {
            error = fault.text;
        }
    }
    // Failed requests and data that can't be read as a picture both end up here.
    if (!picture) {
        ShowError(error);
        co_return;
    }
    // Set before the events, so that listeners already find the new picture in place.
    SetTexture(picture);
    DownloadComplete(this, picture);
    Signal("OnDownloadComplete", {this, picture.Get()});
}

void qvWebSprite::ShowError(const std::string& error) {
    SetTexture(errorImage ? errorImage : loadingImage);
    DownloadError(this, error);
    Signal("OnDownloadError", {this, error});
}
