/*
 * Lets a sprite fetch pictures from a server on this machine and checks what it shows before,
 * after and upon failure. The three pictures are 1, 2 and 3 pixels wide, so that a width tells
 * which one is meant.
 */
#include "guikit/qvWebSprite.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "../LoopbackServer.h"
#include "TestGui.h"

namespace {
std::string s_told;
void NoteDownload(qvControl* control, Texture* picture) { s_told += Format("{0} wide ", picture->Width()); }
void NoteError(qvControl* control, const std::string& error) { s_told += error.empty() ? "? " : "failed "; }

// Loading takes real time, so each frame is followed by a pause. After 2000 rounds, 10 seconds at
// least, it gives up with s_told empty, and the comparison fails.
void WaitForNews() {
    s_told.clear();
    for (int i = 0; i < 2000 && s_told.empty(); ++i) {
        RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}
}  // namespace

TEST(qvWebSpriteTest, ShowsOtherPicturesUntilItsOwnHasCome) {
    TestGui gui;
    auto* sprite = gui.Add<qvWebSprite>("Portrait", {0, 0}, {50, 50});
    sprite->DownloadComplete.Add<&NoteDownload>();
    sprite->DownloadError.Add<&NoteError>();
    auto loading = New<Texture>(1, 1), failed = New<Texture>(2, 2);
    sprite->SetLoadingImage(loading);
    sprite->SetErrorImage(failed);

    LoopbackServer server(Answer("200 OK", Texture(3, 3).ToPng()));
    sprite->SetURL("http://127.0.0.1:1/");  // nobody hears of this one any more
    sprite->SetURL(server.Address());
    EXPECT_EQ(sprite->Texture(), loading);
    WaitForNews();
    EXPECT_EQ(s_told, "3 wide ");
    EXPECT_EQ(sprite->Texture()->Width(), 3);

    // The answer itself succeeds; it is the body that can't be read as a picture.
    LoopbackServer wrongServer(Answer("200 OK", "no picture"));
    sprite->SetURL(wrongServer.Address());
    WaitForNews();
    EXPECT_EQ(s_told, "failed ");
    EXPECT_EQ(sprite->Texture(), failed);
    sprite->SetURL("");
    EXPECT_EQ(sprite->Texture(), loading);
}
