#include "panels/ModrixUi.h"

std::unique_ptr<ModrixUi> createModrixUi (ModrixId id, const ModrixUiContext& context)
{
    return std::make_unique<ModrixUi> (id, context);
}
