/*
 * Holds the text terms, push names and sounds that a skin can replace, each with the usual value
 * as its default. DodozWindow and DodozEndWindow read it through a DataFile and fall back to a
 * default-constructed one when there is no data, so the defaults must be usable by themselves.
 * Describe names the fields for the record code.
 */
#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/asset/DataFile.h"
#include "engine/record/Fields.h"

namespace velmora {

/// The words and the music of a look, `assets/dodoz/dodozui.json`, as far as they are its own.
struct DodozSkinInfo {
    // These are terms to be looked up, not the words themselves.
    std::string StartTutor1Text = "DodozAndYummies/DodozTutorial/Hostess_1", StartTutor2Text = "DodozAndYummies/DodozTutorial/Bellboy_2",
                StartTutor3Text = "DodozAndYummies/DodozTutorial/Hostess_3", StartTutor4Text = "DodozAndYummies/DodozTutorial/Bellboy_4",
                StartTutor5Text = "DodozAndYummies/DodozTutorial/Bellboy_5", StartTutor6Text = "DodozAndYummies/DodozTutorial/Bellboy_6",
                StartTutor7Text = "DodozAndYummies/DodozTutorial/Hostess_7", StartTutor8Text = "DodozAndYummies/DodozTutorial/Bellboy_8",
                StartTutor9Text = "DodozAndYummies/DodozTutorial/Hostess_9", PlayTutorial1Text = "DodozAndYummies/DodozTutorial/Hostess_10";
    // Otto says the first. The butler follows with the second, adds the Complete one if the
    // present holds the pet, and the NotComplete one if bowls remain.
    std::string WinDodoz1Text = "DodozAndYummies/WinText/Dodoz_1", WinBatler2Text = "DodozAndYummies/WinText/Batler_2",
                WinBatlerComplete3Text = "DodozAndYummies/WinText/Batler_Complete_3",
                WinBatlerNotComplete3Text = "DodozAndYummies/WinText/Batler_NotComplete_3";
    // Chosen by whether the path was completed.
    std::string ExchangeWindowWinText = "DodozAndYummies/ExchangeWindow/WinText",
                ExchangeWindowLoseText = "DodozAndYummies/ExchangeWindow/LoseText";
    std::string MultiTutorial1Text = "DodozAndYummies/MultiTutorial/Hostess_1";
    // The first is for a bowl whose turn has not come, the second for one that costs too much.
    std::string HintNoBowlText = "DodozAndYummies/HintNoBowl", HintNoYummiesText = "DodozAndYummies/HintNoYummies";
    std::string StartPush = "StartDodoz", LosePush = "LoseDodoz", NotEndPush = "NotEndDodoz", EverydayPush = "EverydayDodoz";
    // Unknown means that no ambience is started.
    AudioEvent musicEvent = AudioEvent::Music_Menu, ambientEvent = AudioEvent::Unknown;

    static constexpr std::string_view folder = "dodoz";
    void Describe(Fields& f) {
        // A new field has to be added here as well, or a skin cannot set it.
        f(FIELDS(StartTutor1Text, StartTutor2Text, StartTutor3Text, StartTutor4Text, StartTutor5Text, StartTutor6Text, StartTutor7Text,
                 StartTutor8Text, StartTutor9Text, PlayTutorial1Text, WinDodoz1Text, WinBatler2Text, WinBatlerComplete3Text,
                 WinBatlerNotComplete3Text, ExchangeWindowWinText, ExchangeWindowLoseText, MultiTutorial1Text, HintNoBowlText,
                 HintNoYummiesText, StartPush, LosePush, NotEndPush, EverydayPush, musicEvent, ambientEvent));
    }
};

}
