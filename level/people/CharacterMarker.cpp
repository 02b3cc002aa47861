/*
 * Gathers the marks of a character from all markers found on it, each mark once and in the order
 * of finding.
 */
#include "level/people/CharacterMarker.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<CharacterMarker>;

void CharacterMarker::Describe(Fields& f) { f(FIELDS(marks, autoRemoveSelf)); }

std::vector<CharacterMark> CharacterMarker::MarksOf(const Node& character) {
    std::vector<CharacterMark> all;
    for (const Ref<CharacterMarker>& marker : character.FindAll<CharacterMarker>(false))
        for (CharacterMark mark : marker->marks)
            if (!Contains(all, mark)) all.push_back(mark);
    return all;
}

bool CharacterMarker::HasAnyMark(const Node& character, const std::vector<CharacterMark>& marks) {
    // An empty list of marks matches nobody.
    return std::ranges::any_of(MarksOf(character), [&](CharacterMark mark) { return Contains(marks, mark); });
}

void CharacterMarker::OnDisable() {
    if (!autoRemoveSelf) return;
    // Cleared before the removal, so that the marks of this visit are gone at once, even if the
    // component is still found.
    marks.clear();
    Remove();
}

}
