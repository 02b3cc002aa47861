/*
 * Checks how languages, fonts and other wordings come in, against a local server that can be made
 * to refuse. The fixture writes the texts that come with the game, registers the controllers and
 * adds a catalog of what must be fetched. Tests then flip isServing and look at the texts, or run
 * frames until background work is through. The test of the translations goes without the fixture
 * and compares each language that Texts lists with English.
 */
#include "content/ContentFixture.h"
#include "content/bundles/FontsController.h"
#include "content/localization/LocalizationController.h"
#include "content/localization/MultiLocalizationController.h"
#include "content/localization/SetLanguage.h"
#include "core/IRemoteSettingsProvider.h"
#include "engine/asset/Texts.h"
#include "engine/file/Preferences.h"
#include "engine/object/Scenes.h"
#include "engine/record/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Templates.h"
#include <regex>

namespace velmora {

namespace {

/// English and half of German came with the game; the rest of German, Greek and the fonts are elsewhere.
struct LocalizationTest : ContentFixture {
    LocalizationTest() {
        WriteWhole(folder / "assets/texts/English/menu.json", R"({"Play": "Play", "News": "News"})");
        WriteWhole(folder / "assets/localizations/Playful/English/menu.json", R"({"Play": "Off we go!"})");
        WriteWhole(folder / "assets/texts/German/menu.json", R"({"Play": "Spielen"})");
        WriteWhole(folder / "assets/fonts/FontsSet.json", R"({"supportedLanguages": ["English", "German"]})");
        container.Single(preferences);
        container.Single<Texts>();
        container.Single<FontsController>();
        container.Single<LocalizationController>();
        // Downloads go to the local server, under the same address that the catalog uses.
        assets.toUrl = [this](const std::string& address) { return server / address; };
        assets.AddCatalog("main", catalog);
    }

    LocalServer::Answer Serve(std::string text) {
        // The flag is read at each request, not when the handler is made, so a test can switch the
        // server off and on between two steps.
        return [this, text](const std::string&) { return LocalServer::Reply(text, isServing ? "200 OK" : "404 Not Found"); };
    }
    // Gives language, Play and News in one string, such as "German Spielen News", with "still " in
    // front when the change returned false.
    std::string Change(const std::string& language) {
        bool hasChanged = Finish(localization().ChangeLocalizationLanguageAsync(language));
        return (hasChanged ? "" : "still ") + localization().CurrentLanguage() + " " + texts().Get("Play") + " " + texts().Get("News");
    }
    LocalizationController& localization() { return container.Get<LocalizationController>(); }
    Texts& texts() { return container.Get<Texts>(); }

    struct Said : IRemoteSettingsProvider {
        std::string_view SourceName() const override { return "test"; }
        int SourceBasePriority() const override { return 0; }
        velmora::InitStatus InitStatus() const override { return InitStatus::Success; }
        Task<std::vector<std::string>> GetKeysAsync() override { return {}; }
        Task<std::string> GetStringAsync(std::string) override { return Say(text); }
        Task<velmora::InitStatus> GetReadyAsync() override { return {}; }
        // Takes the text by value, so the coroutine has its own copy when a test sets the next
        // one.
        static Task<std::string> Say(std::string text) { co_return text; }
        std::string text;
    } said;
    // Members are initialised in the order they stand: these strings must come before the catalog
    // and the server, which are both built from them.
    const std::string german = R"({"News": "Neues"})", greek = R"({"Play": "Παίξε", "News": "Νέα"})";
    const std::string catalog =
        CatalogOf({{"texts/German/news.json", german}, {"texts/Greek/menu.json", greek}, {"fonts/notes.txt", "font"}},
                  R"("fontsRemote": ["fonts/"])");
    // Stands before the server so that it is destroyed after it; the handlers read it.
    std::atomic<bool> isServing = true;
    LocalServer server{
        {{"texts/German/news.json", Serve(german)}, {"texts/Greek/menu.json", Serve(greek)}, {"fonts/notes.txt", Serve("font")}}};
    Preferences preferences{folder / "preferences"};
};

}

/// The terms of a language, each with the parameters of its text.
static std::map<std::string, std::set<std::string>> ReadTerms(Assets& assets, const std::string& language) {
    // Finds parameters such as {0}. They end in a set, so a translation may change their order or
    // repeat one, but not drop or add one.
    static const std::regex parameter(R"(\{[^}]*\})");
    std::map<std::string, std::set<std::string>> terms;
    for (const std::string& address : assets.Find("texts/" + language + "/")) {
        JsonDocument document(assets.LoadNow(address)->bytes);
        for (Json text : document.Root()) {
            auto [term, isNew] = terms.try_emplace(std::string(text.GetKey()));
            EXPECT_TRUE(isNew) << term->first << " stands twice in " << language;
            // The regex iterators point into this string, so it has to live as long as the loop.
            std::string whole(text.GetText());
            for (std::sregex_iterator part(whole.begin(), whole.end(), parameter), end; part != end; ++part)
                term->second.insert(part->str());
        }
    }
    return terms;
}

TEST(Translations, SayEverythingWithTheSameParameters) {
    Assets assets;
    Container container;
    container.Single(assets);
    container.Single<Texts>();
    const auto english = ReadTerms(assets, "English");
    // With one language alone, English would be compared only with itself and the test would prove
    // nothing.
    ASSERT_GE(container.Get<Texts>().Languages().size(), 2);
    for (const std::string& language : container.Get<Texts>().Languages()) {
        auto translated = ReadTerms(assets, language);
        for (const auto& [term, parameters] : english) {
            EXPECT_TRUE(translated.contains(term)) << language << " lacks " << term;
            if (translated.contains(term)) EXPECT_EQ(translated.at(term), parameters) << language << " " << term;
            // Terms known in English are struck out, so what is left after the loop exists only in
            // this language.
            translated.erase(term);
        }
        for (const auto& [term, parameters] : translated) ADD_FAILURE() << "only " << language << " has " << term;
    }
}

TEST_F(LocalizationTest, ChangesWholeOrNotAtAll) {
    isServing = false;
    EXPECT_EQ(Change("German"), "German Spielen News") << "what came with the game is enough";
    // No Greek file is on the device, so without the server there is nothing to show.
    EXPECT_EQ(Change("Greek"), "still German Spielen News");
    isServing = true;
    EXPECT_EQ(Change("Greek"), "Greek Παίξε Νέα");
    isServing = false;
    // Greek was fetched, so HasRemoteTexts is true for it and the half of German on the device is
    // no longer enough.
    EXPECT_EQ(Change("German"), "still Greek Παίξε Νέα") << "half of the texts would be English again";
    isServing = true;
    EXPECT_EQ(Change("German"), "German Spielen Neues");
    // Nothing has a folder for Klingon, so it resolves to the current language, and changing to
    // German again succeeds.
    EXPECT_EQ(Change("Klingon"), "German Spielen Neues");

    // Not waited for on purpose: the Greek change has to queue behind this one and have the last
    // word.
    Task<bool> first = localization().ChangeLocalizationLanguageAsync("English");
    EXPECT_EQ(Change("Greek"), "Greek Παίξε Νέα") << "one after the other";
}

TEST_F(LocalizationTest, CanSaySomeThingsInOtherWords) {
    container.Single(said).As<IRemoteSettingsProvider>();
    container.Single<MultiLocalizationController>();
    auto& variants = container.Get<MultiLocalizationController>();
    // In the second round no folder matches the id. LocalizationId still reports "Unknown", but
    // LoadVariant returns before SetVariant, so the words of Playful stay.
    for (auto [id, play] : {std::pair("Playful", "Off we go!"), {"Unknown", "Off we go!"}}) {
        said.text = R"({"LocalizationId": ")" + std::string(id) + R"("})";
        EXPECT_TRUE(Finish(variants.PrepareFeature()));
        EXPECT_EQ(variants.LocalizationId(), id);
        EXPECT_EQ(texts().Get("Play"), play);
        EXPECT_EQ(texts().Get("News"), "News");
    }
    isServing = false;
    EXPECT_TRUE(Finish(variants.PrepareFeature())) << "nobody waits for ever";
    isServing = true;
    // Playful has an English folder only, so German is read in its usual words.
    EXPECT_EQ(Change("German"), "German Spielen Neues");
}

TEST_F(LocalizationTest, BeginsInTheLanguageOfTheLastTime) {
    preferences.SetText("Language", "German");
    EXPECT_TRUE(Finish(localization().ReloadLastLocalLocalizationAsync()));
    EXPECT_EQ(texts().Get("Play"), "Spielen");

    preferences.SetText("Language", "Greek");   // which the game knows only from a server's catalog
    assets.RemoveCatalog("main");
    // Without the catalog there is no Greek folder, so the saved wish resolves to German, which is
    // current and on the device.
    EXPECT_TRUE(Finish(localization().ReloadLastLocalLocalizationAsync()));
    EXPECT_EQ(texts().Get("Play"), "Spielen");
    assets.AddCatalog("main", catalog);
    // Ends in OnFontsApplied, which makes the controller fetch the saved Greek. Nobody awaits that
    // work, hence the frames that follow.
    Finish(container.Get<FontsController>().LoadFontsSet());
    for (int i = 0; i < 20; ++i) Frame();
    EXPECT_EQ(texts().Get("Play"), "Παίξε");

    assets.RemoveCatalog("main");   // and again, with its texts on this device
    Finish(localization().ReloadLastLocalLocalizationAsync());
    EXPECT_EQ(texts().Get("Play"), "Play");
    isServing = false;
    assets.AddCatalog("main", catalog);
    // The server is off, yet Greek is back: its file was fetched before, and the catalog makes it
    // known again.
    EXPECT_EQ(texts().Get("Play"), "Παίξε");
}

TEST_F(LocalizationTest, OffersOnlyWhatTheFontsCanShow) {
    auto& fonts = container.Get<FontsController>();
    isServing = false;
    Change("Greek");
    Finish(fonts.LoadFontsSet());
    // The remote fonts failed, so the list in FontsSet.json decides, and it names only English and
    // German.
    EXPECT_FALSE(fonts.IsLanguageSupported("Greek"));
    EXPECT_EQ(localization().ResolveSupportedLanguage("Greek"), "English");

    // Lets the background attempt begun by LoadFontsSet fail first. While it runs,
    // TryLoadRemoteFonts would ignore the network event below.
    for (int i = 0; i < 20; ++i) Frame();
    isServing = true;
    network.Set(false);
    network.Set(true);
    for (int i = 0; i < 20; ++i) Frame();
    EXPECT_TRUE(fonts.IsLanguageSupported("Greek"));
}

TEST_F(LocalizationTest, IsChosenWithAButtonThatRestsMeanwhile) {
    container.Single<Scenes>();
    SetLanguage& greek = Templates::MakeView<SetLanguage>(container.Get<Scenes>().Kept());
    SetLanguage& english = Templates::MakeView<SetLanguage>(container.Get<Scenes>().Kept());
    greek.Choose("Greek");
    Ref<Button> toGreek = greek.node->Find<Button>(), toEnglish = english.node->Find<Button>();
    EXPECT_TRUE(toGreek->IsInteractable() && !toEnglish->IsInteractable());
    toGreek->Click();
    // Both rest, though only one was clicked: the event about the running change reaches each
    // SetLanguage.
    EXPECT_FALSE(toGreek->IsInteractable() || toEnglish->IsInteractable());
    greek.SetActive(false);   // its window closes
    // The change ends while the Greek button is inactive; it must show the new state once it is
    // active again.
    for (int i = 0; i < 20; ++i) Frame();
    greek.SetActive(true);
    EXPECT_TRUE(!toGreek->IsInteractable() && toEnglish->IsInteractable());
    EXPECT_EQ(texts().Get("News"), "Νέα");
}

}
