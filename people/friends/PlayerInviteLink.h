#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace velmora {

/// The id of an invitation as links have it: 22 letters in place of "0b7c5a52-6d0e-4f1a-9d0c-52a1f3c2e8b4".
class UrlFriendlyGuidShortener {
public:
    /// Nothing for a text that is no such id.
    static std::optional<std::string> TryShorten(std::string_view guid);
    static std::optional<std::string> TryUnShorten(std::string_view shortId);
};

class PlayerInviteShortLinkGenerator {
public:
    /// In the player's language.
    static std::string GetInviteLink(std::string_view shortId);
    /// The id, whole, of a link or of the 22 letters in it. Nothing for any other text.
    static std::optional<std::string> FindInvitation(std::string_view linkOrShortId);
};

}
