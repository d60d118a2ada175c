/*
 * Draws a panel's background sprite, tinted with backgroundColor after opacity is applied, and
 * looks its name up again when the language is applied.
 */
#include "guikit/qvPanel.h"

#include "guikit/qvAtlas.h"
#include "guikit/qvSprite.h"

CLASS(qvPanel, qvControl, atlas, backgroundSprite, backgroundColor, padding);

void qvPanel::WhenEnabled() {
    qvControl::WhenEnabled();
    TakeHalfOfScreen();
}

void qvPanel::OnLocalize() {
    qvControl::OnLocalize();
    SetBackgroundSprite(getLocalizedValue(backgroundSprite));
}

void qvPanel::OnRebuildRenderData() {
    // Without an atlas the panel adds no background.
    if (Atlas())
        qvSprite::renderBackground(m_renderData, this, Atlas(), Atlas()->Item(backgroundSprite),
                                   ApplyOpacity(backgroundColor));
}
