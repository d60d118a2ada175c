#pragma once
#include "guikit/qvTextureSprite.h"

// A picture from a web address, with others in its place until it has come and when it doesn't.
class qvWebSprite : public qvTextureSprite {
public:
    Event<PropertyChangedEventHandler<::Texture*>> DownloadComplete;
    Event<PropertyChangedEventHandler<const std::string&>> DownloadError;

    std::string url;
    Ref<::Texture> loadingImage;
    Ref<::Texture> errorImage;
    bool autoDownload = true;

    const std::string& URL() const { return url; }
    void SetURL(const std::string& value);
    ::Texture* LoadingImage() const { return loadingImage; }
    void SetLoadingImage(::Texture* value);
    ::Texture* ErrorImage() const { return errorImage; }
    void SetErrorImage(::Texture* value);
    bool AutoDownload() const { return autoDownload; }
    void SetAutoDownload(bool value) { autoDownload = value; }
    // In place of an earlier download that still runs.
    void LoadImage();
    void WhenEnabled() override;

private:
    Routine Download(int number);
    void ShowError(const std::string& error);

    int m_lastDownload = 0;
};
