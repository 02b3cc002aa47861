/*
 * Three buttons that work from their described fields alone. Each hooks its own click when it is
 * created, and the click shows a window, opens a web address or shares the text of a label.
 */
#include "ui/widgets/ReadyButtons.h"
#include "core/utils/IShare.h"
#include "engine/asset/Texts.h"
#include "engine/net/Browser.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<OpenWindow, OpenPage, CopyText>;

void OpenWindow::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(window, source));
}

void OpenWindow::OnCreate() { Listen<&OpenWindow::Open>(OnClick); }
void OpenWindow::Open() { windows->ShowWindow(window, source); }

void OpenPage::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(term));
}

void OpenPage::OnCreate() {
    Listen<&OpenPage::Open>(OnClick);
    // Decided once, at creation: a text that appears later doesn't bring the button back.
    SetActive(texts.Has(term));
}

void OpenPage::Open() { OpenInBrowser(texts.Get(term)); }

void CopyText::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(text));
}

void CopyText::OnCreate() { Listen<&CopyText::Copy>(OnClick); }

void CopyText::Copy() { share.ShareText(text->GetText()); }

}
