/*
 * Registers the component that holds the share button of the touch screen, with shareBtn as its
 * listed field.
 */
#include "online/UseItemAndShareBtn.h"

#include "online/ShareItem.h"

CLASS(UseItemAndShareBtn, Component, shareBtn);

void UseItemAndShareBtn::SetAlpha(float alpha) { NotBuiltYet(); }
void UseItemAndShareBtn::SetShareBtnShow(bool isShow) { NotBuiltYet(); }
void UseItemAndShareBtn::SetUseItemBtnPos(float pos_x, float pos_y) { NotBuiltYet(); }
