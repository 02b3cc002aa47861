/*
 * Keeps a choice made on a tester's device in Preferences under a key, while game code reads it
 * through Get. A value is stored as text when T is std::string and as an int otherwise, so other
 * types must convert both ways. The debug row shows what Get returns and writes through Set, like
 * any other caller.
 */
#pragma once
#include "core/debug/CheaterInfoProvider.h"
#include "core/debug/DebugRows.h"
#include "engine/file/Preferences.h"

namespace velmora {

/// Something that testers choose on their own device. The players' game always has the default, whatever was chosen:
/// `static const TesterSetting<bool> showAll("ShowAllLangs", false);`
class AnyTesterSetting {
public:
    AnyTesterSetting(const AnyTesterSetting&) = delete;

    // A view, not a copy: the text must outlive the setting, as a string literal does.
    const std::string_view key;
    virtual void Show(DebugRows& rows) const = 0;

    /// In the order of their keys.
    static std::vector<const AnyTesterSetting*> All();

protected:
    explicit AnyTesterSetting(std::string_view key);
    ~AnyTesterSetting();
};

template <class T> class TesterSetting : public AnyTesterSetting {
public:
    /// Without a caption its row says the key.
    TesterSetting(std::string_view key, T otherwise, std::string caption = "")
        : AnyTesterSetting(key), otherwise(std::move(otherwise)), caption(caption.empty() ? std::string(key) : std::move(caption)) {}

    T Get() const {
        // Checked on each call before Preferences is read, so a choice left on the device has no
        // effect in a build that does not allow it.
        if (!CheaterInfoProvider::IsPossibleInBuild()) return otherwise;
        Preferences& chosen = Inject();
        if constexpr (std::is_same_v<T, std::string>) return chosen.GetText(key, otherwise);
        else return T(chosen.GetInt(key, int(otherwise)));
    }
    void Set(const T& value) const {
        Preferences& chosen = Inject();
        // The default is stored as an absent key, so a device set back to it follows a default
        // that changes later.
        if (value == otherwise) chosen.Delete(key);
        else if constexpr (std::is_same_v<T, std::string>) chosen.SetText(key, value);
        else chosen.SetInt(key, int(value));
        chosen.Save();
    }

private:
    void Show(DebugRows& rows) const override {
        if constexpr (std::is_same_v<T, bool>) rows.Switch(caption, Get(), [this](bool on) { Set(on); });
        else {
            struct Value {
                T value;
                void Describe(Fields& f) { f("value", value); }
            };
            rows.Ask(
                caption, [this](const Value& asked) { Set(asked.value); }, Value{Get()});
        }
    }

    const T otherwise;
    const std::string caption;
};

}
