#include "guikit/qvPanel.h"

CLASS(qvPanel, qvControl, atlas, backgroundSprite, backgroundColor, padding);

void qvPanel::FitToContents() { NotBuiltYet(); }
void qvPanel::CenterChildControls() { NotBuiltYet(); }
void qvPanel::OnRebuildRenderData() { NotBuiltYet(); }
