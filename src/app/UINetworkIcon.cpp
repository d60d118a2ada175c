#include "app/UINetworkIcon.h"

CLASS(UINetworkIcon, Component);

void UINetworkIcon::LoadImageByWeb(const std::string& url) { NotBuiltYet(); }
