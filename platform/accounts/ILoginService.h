#pragma once
#include "engine/task/Task.h"
#include <string>
#include <string_view>

namespace velmora {

/// Knows who the player is, for one kind of account.
class ILoginService {
public:
    virtual ~ILoginService() = default;
    virtual std::string_view Account() const = 0;   // as its row in CloudAccounts is called
    virtual bool IsAvailable() const = 0;
    /// His id there; empty when he would rather not. Throws when it did not work. A silent one shows him nothing.
    virtual Task<std::string> LogIn(bool isSilent) = 0;
    virtual void LogOut() {}
    /// His picture there, a PNG; empty when he has none.
    virtual Task<std::string> GetPicture() = 0;
};

}
