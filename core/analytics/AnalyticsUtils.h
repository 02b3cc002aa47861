#pragma once
#include "core/analytics/EventParameters.h"
#include "core/kinds/MainMenuType.h"

/// The rules that names and values follow on their way to the services.
namespace velmora::AnalyticsUtils {

bool IsBlank(std::string_view text);
/// The first letters of a text, whole ones.
std::string Cut(std::string_view text, std::size_t most);
/// The services keep some beginnings for themselves. What is refused is logged, unless there is no name at all.
bool IsPropertyName(std::string_view name);
/// Logs and takes out what has no name.
void RemoveInvalid(EventParameters& parameters);

/// Writes down what was sent, and to whom; for developers at greater length.
void Log(std::string_view event, const EventParameters& parameters, std::string_view adapters);

/// Where in the game something happened: the lobby's kind.
std::string ComposeCategoryParameter(MainMenuType lobby);

}
