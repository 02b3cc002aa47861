/*
 * Adds a debug page that shows the remote settings and copies one or all of them to the clipboard.
 * Read fills the values key by key, List draws a row for each, and both kinds of copy button go
 * through ToJson.
 */
#include "core/IRemoteSettingsProvider.h"
#include "core/debug/DebugPage.h"
#include "engine/record/Json.h"
#include "engine/ui/Clipboard.h"

namespace velmora {
namespace {

/// All remote settings as they came, to be copied as JSON.
class DebugRemoteSettings : public DebugPage {
    // The task is not awaited, so List can run while values is still partly filled; it then shows
    // what has arrived.
    void OnCreate() override { Read(); }
    Task<> Read() {
        for (const std::string& key : co_await provider.GetKeysAsync()) values[key] = co_await provider.GetStringAsync(key);
    }
    void List(DebugRows& rows) override {
        rows.Text("{0} settings", values.Count()).Button("Copy all", [this] { Clipboard::Copy(ToJson(values)); });
        for (const auto& [key, value] : values)
            rows.Text("{0}: {1}", key, value).Button("Copy", [key, value] {
                OrderedMap<std::string, std::string> one;
                one[key] = value;
                Clipboard::Copy(ToJson(one));
            });
    }
    /// A record stays one; everything else is a text.
    static std::string ToJson(const OrderedMap<std::string, std::string>& settings) {
        std::string json = "{";
        for (const auto& [key, value] : settings) {
            // A length of 1 means only the opening brace is there, so the first pair gets no
            // comma.
            if (json.size() > 1) json += ',';
            AppendJsonText(json, key);
            json += " : ";
            if (value.find_first_of("{[") != value.npos) json += value;
            else AppendJsonText(json, value);
        }
        return json + "}";
    }

    OrderedMap<std::string, std::string> values;
    IRemoteSettingsProvider& provider = Inject();
};

}

static const DebugPageEntry remoteSettingsPage("Remote settings", TypeOf<DebugRemoteSettings>());
}
