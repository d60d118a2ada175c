#include "text/TalkDoerLite.h"

CLASS(TalkDoerLite, DungeonPlaceableBehaviour);
