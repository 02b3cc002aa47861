/*
 * Talks to the desktop's notification service over the user's D-Bus, without waiting for answers.
 * Connect asks what the service can do, and Show does nothing until OnCapabilities has heard the
 * answer. Answers and signals come in only while Tick runs. The id given to Show waits in `sent`
 * under the call's number, moves to `shown` when the service has numbered the notice, and goes out
 * through OnOpened when the player presses it.
 */
#include "engine/DesktopNotices.h"
#include "engine/AtEnd.h"
#include <algorithm>
#include <systemd/sd-bus.h>

namespace velmora {

static constexpr const char *service = "org.freedesktop.Notifications", *place = "/org/freedesktop/Notifications";
static constexpr const char* sender = "Velmora Grand Hotels";

/// What the bus calls with an answer or a signal. Errors are none of ours: then there is no notice.
struct DesktopNotices::Ear {
    // The bus library is C, so an exception must not pass through it: Guarded stops it here.
    template <void (DesktopNotices::*hear)(sd_bus_message&)> static int Hear(sd_bus_message* message, void* self, sd_bus_error*) {
        if (!sd_bus_message_is_method_error(message, nullptr)) Log::Guarded([&] { (static_cast<DesktopNotices*>(self)->*hear)(*message); });
        return 0;
    }
};

DesktopNotices::~DesktopNotices() { Close(); }

void DesktopNotices::Close() {
    sd_bus_close_unref(bus);
    bus = nullptr;
    isServiceThere = false;
}

void DesktopNotices::Connect() {
    Close();
    if (sd_bus_open_user(&bus) < 0) return;
    // No slot is asked for, so the bus itself owns this handler and the next one, and they end
    // with it. Both hold `this`, which is why the destructor must close the bus.
    sd_bus_match_signal_async(bus, nullptr, service, place, service, "ActionInvoked", &Ear::Hear<&DesktopNotices::OnPressed>, nullptr, this);
    sd_bus_call_method_async(bus, nullptr, service, place, service, "GetCapabilities", &Ear::Hear<&DesktopNotices::OnCapabilities>, this, "");
}

void DesktopNotices::Tick() {
    // sd_bus_process gives more than 0 while there may be more to do, 0 when it is idle and less
    // than 0 on failure.
    int more = bus ? 1 : 0;
    while (more > 0) more = sd_bus_process(bus, nullptr);
    if (more < 0) Close();   // the desktop's session has ended
}

void DesktopNotices::OnCapabilities(sd_bus_message& answer) {
    // Any answer but an error proves that the service is there, even if the list in it cannot be
    // read.
    isServiceThere = true;
    readsMarkup = false;
    if (sd_bus_message_enter_container(&answer, 'a', "s") < 0) return;
    for (const char* ability = nullptr; sd_bus_message_read(&answer, "s", &ability) > 0;)
        readsMarkup |= std::string_view(ability) == "body-markup";
}

// Goes letter by letter, so the "&" of a new "&lt;" is not replaced again: "a & <b>" becomes "a
// &amp; &lt;b&gt;".
static std::string WithoutMarkup(const std::string& text) {
    std::string plain;
    for (char letter : text) {
        if (letter == '&') plain += "&amp;";
        else if (letter == '<') plain += "&lt;";
        else if (letter == '>') plain += "&gt;";
        else plain += letter;
    }
    return plain;
}

void DesktopNotices::Show(const std::string& title, std::string text, const std::string& id) {
    if (!isServiceThere) return;
    if (readsMarkup) text = WithoutMarkup(text);
    sd_bus_message* call = nullptr;
    AtEnd release([&] { sd_bus_message_unref(call); });
    constexpr std::uint32_t replacesNone = 0;
    constexpr std::int32_t asLongAsUsual = -1;
    std::uint64_t number = 0;
    // The values must match the signature in number and width, as the compiler does not check
    // them. The 2 counts the strings of the action list, a key and its label; the 0 after them is
    // an empty list of hints. The key "default" stands for a press on the notice itself. The
    // cookie exists only once the call is sent, so it is read last.
    const bool isSent = sd_bus_message_new_method_call(bus, &call, service, place, service, "Notify") >= 0 &&
                        sd_bus_message_append(call, "susssasa{sv}i", sender, replacesNone, "", title.c_str(), text.c_str(), 2, "default",
                                              sender, 0, asLongAsUsual) >= 0 &&
                        sd_bus_call_async(bus, nullptr, call, &Ear::Hear<&DesktopNotices::OnShown>, this, 0) >= 0 &&
                        sd_bus_message_get_cookie(call, &number) >= 0;
    if (isSent) sent[number] = id;
    else Log::Warning("The desktop did not take the notice \"{0}\"", title);
}

void DesktopNotices::OnShown(sd_bus_message& answer) {
    std::uint64_t number = 0;
    std::uint32_t notice = 0;
    if (sd_bus_message_get_reply_cookie(&answer, &number) < 0 || sd_bus_message_read(&answer, "u", &notice) <= 0) return;
    if (auto call = sent.extract(number)) shown[notice] = call.mapped();
}

void DesktopNotices::OnPressed(sd_bus_message& signal) {
    std::uint32_t notice = 0;
    if (sd_bus_message_read(&signal, "u", &notice) <= 0) return;
    // Taking the entry out makes a notice report one press at most. Numbers that are not ours find
    // nothing and are ignored.
    if (auto pressed = shown.extract(notice)) OnOpened(pressed.mapped());
}

}
