#pragma once
#include "engine/Loop.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <map>
#include <string>

struct sd_bus;
struct sd_bus_message;

namespace velmora {

/// A word from the desktop itself, where it has a service for such notices. None before Connect.
class DesktopNotices : public Object, public ITickable {
public:
    DesktopNotices() = default;
    ~DesktopNotices() override;

    /// Looks for the service, which answers some frames later.
    void Connect();
    bool ArePossible() const { return isServiceThere; }

    void Show(const std::string& title, std::string text, const std::string& id = "");
    /// The player has pressed the notice with this id.
    CallbackList<std::string> OnOpened;

    void Tick() override;

private:
    struct Ear;
    void Close();
    void OnCapabilities(sd_bus_message& answer);
    void OnShown(sd_bus_message& answer);
    void OnPressed(sd_bus_message& signal);

    sd_bus* bus = nullptr;
    bool isServiceThere = false, readsMarkup = false;
    std::map<std::uint64_t, std::string> sent;    // by the number of the call
    std::map<std::uint32_t, std::string> shown;   // by the service's own number
};

}
