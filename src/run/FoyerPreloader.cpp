#include "run/FoyerPreloader.h"

#include "guikit/qvLabel.h"
#include "guikit/qvLanguageManager.h"
#include "guikit/qvSprite.h"

CLASS(FoyerPreloader, Component, LoadingLabel, LanguageManager, Throbber, RatThrobber);

Routine FoyerPreloader::AsyncLoadFoyer() { return NotBuiltYet(); }
