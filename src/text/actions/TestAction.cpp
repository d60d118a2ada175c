/*
 * Compares an amount, which a subclass gets from the talking player, with a set value and sends
 * the events that fit.
 */
#include "text/actions/TestAction.h"

CLASS(TestAction, NpcAction, everyFrame);
CLASS(RepeatedTestAction, TestAction);
CLASS(ComparisonAction, RepeatedTestAction, value, greaterThan, greaterThanOrEqual, equal, lessThanOrEqual, lessThan);

std::string ComparisonAction::ErrorCheck() {
    const bool sendsNothing = greaterThan.empty() && greaterThanOrEqual.empty() && equal.empty() &&
                              lessThanOrEqual.empty() && lessThan.empty();
    return sendsNothing ? "Action sends no events!" : "";
}

void ComparisonAction::Test() {
    PlayerController* player = TalkingPlayer();
    // Without a talking player there is no amount, so no event is sent.
    if (!player) return;
    const float amount = Amount(player);
    // The conditions overlap: with value 5, an amount of 5 sends greaterThanOrEqual, equal and
    // lessThanOrEqual, in that order.
    if (amount > value) SendEvent(greaterThan);
    if (amount >= value) SendEvent(greaterThanOrEqual);
    if (amount == value) SendEvent(equal);
    if (amount <= value) SendEvent(lessThanOrEqual);
    if (amount < value) SendEvent(lessThan);
}
