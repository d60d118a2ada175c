/*
 * Opens web pages, logging empty addresses instead, and fills the shared wiki address when
 * created.
 */
#include "online/UILumenpane.h"

#include "net/NetSetting.h"
#include "online/WebPage.h"

CLASS(UILumenpane, Component);

void UILumenpane::WhenCreated() { wikiUrl = NetSetting::Setting()->wikiAddress; }

void UILumenpane::ShowH5(const std::string& url) {
    if (url.empty()) return Log::Message("显示H5的界面url为空");
    WebPage::Open(url);
}
