#include "online/ShareItem.h"

CLASS(ShareItem, Component);
