/*
 * Registers the component and names it for display by its target alone.
 */
#include "guikit/qvExpressionPropertyBinding.h"

CLASS(qvExpressionPropertyBinding, Component, DataSource, DataTarget, expression);

std::string qvExpressionPropertyBinding::ToString() const {
    return Format("Bind [expression] -> {0}", DataTarget.ToEndText());
}
