/*
 * Shows the device's save beside the cloud's newest copy and carries saves either way once the
 * player has confirmed. UpdateUIShow fills both halves, from LocalInfo at once and from RemoteInfo
 * when the cloud has answered. An upload stages files first, then sends them in routines that
 * s_uploads counts, and WaitUpdateUI refreshes the panel when the count is back at zero. A
 * download leaves the work to LoginGameSaves and refreshes afterwards. The panel can go away
 * during any wait, so the coroutines hold a Ref and test it before they touch members again.
 */
#include "online/CloudSavePanel.h"

#include "app/GameEntry.h"
#include "app/LoginGameSaves.h"
#include "app/UIExtension.h"
#include "core/CoroutineComponent.h"
#include "core/WaitingSign.h"
#include "engine/core/JsonRecords.h"
#include "engine/scene/WorldStatic.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "online/CloudCopies.h"
#include "online/CloudSaveDataShow.h"
#include "online/GameSaveService.h"
#include "online/SDKEntry.h"
#include "online/SDKRecords.h"
#include "run/GameStatsManager.h"
#include "run/SaveManager.h"
#include "run/TrackedStats.h"

CLASS(CloudSavePanel, UIWindowBase, closeBtn, upBtn, downBtn, upText, downText, tips, leftDataShow, rightDataShow);

using UIExtension::TextOf;
// Both directions ask the same question. Refusing does nothing, and confirm runs later, when the
// window that asked may be gone, so callers capture a Ref and test it.
static void Ask(const std::function<void()>& confirm) {
    UIExtension::OpenCommonConfirmWindow(GameEntry::UI(), TextOf("#T_NEW_WINDOW_TIPS_7"),
                                         TextOf("#T_NEW_WINDOW_TIPS_24"), confirm, [] {});
}

void CloudSavePanel::OnAwake() {
    UIWindowBase::OnAwake();
    closeBtn->OnClick.Add<&UIWindowBase::Close>(this);
    upBtn->OnClick.Add<&CloudSavePanel::UpBtn_OnClick>(this);
    downBtn->OnClick.Add<&CloudSavePanel::DownBtn_OnClick>(this);
}

void CloudSavePanel::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    upText->SetText(TextOf("#CLOUD_SAVE_1"));
    downText->SetText(TextOf("#CLOUD_SAVE_2"));
    std::string explanation = TextOf("#CLOUD_SAVE_3");
    // The text holds a backslash and an "n" as two characters where a line should break. Each pass
    // turns one such pair into a real line break, which can't match again, so the loop ends.
    for (size_t at; (at = explanation.find("\\n")) != std::string::npos;) explanation.replace(at, 2, "\n");
    tips->SetText(explanation);
    UpdateUIShow();
}

void CloudSavePanel::OnFocus() { Selection::Select(upBtn); }

// --- What there is ---

Task<> CloudSavePanel::UpdateUIShow() {
    const Ref<CloudSavePanel> self = this;
    const WaitingSign waiting;
    const std::optional<CloudSaveInfo> local = LocalInfo();
    // Sending needs both a save to send and a service to take it.
    upBtn->SetInteractable(local && SDKEntry::HasService());
    local ? leftDataShow->Init(*local) : leftDataShow->SetNoSave();
    std::optional<CloudSaveInfo> remote;
    std::string failure;
    try {
        remote = co_await RemoteInfo();
    } catch (const std::exception& error) {
        Log::Warning("The cloud's saves: {0}", error.what());
        // Stays empty unless the query threw, which lets the choice below tell a failed query from
        // a cloud without saves.
        failure = TextOf(error.what(), error.what());
    }
    // The panel may have been destroyed while the cloud answered; from here on members are used
    // again.
    if (!self) co_return;
    downBtn->SetInteractable(remote.has_value());
    // The order matters: a found copy wins, then the reason of a failure, then the plain "no save"
    // text, and without a service the text that says so.
    if (remote)
        rightDataShow->Init(*remote);
    else if (!failure.empty())
        rightDataShow->SetNoSave(failure);
    else if (SDKEntry::HasService())
        rightDataShow->SetNoSave();
    else
        rightDataShow->SetNoSave(SDKEntry::NoServiceText());
}

std::optional<CloudSaveInfo> CloudSavePanel::LocalInfo() {
    Ref<GameStatsManager> stats;
    int currency = 0;
    // Both the statistics and the currency must load. If either is missing there is no local save
    // to show, and Upload stops as well.
    if (!SaveManager::Load(SaveManager::GameSave_Single, stats) ||
        !SaveManager::Load(SaveManager::MetaCurrencyOverride, currency))
        return std::nullopt;
    return CloudSaveInfo{stats->saveTime, currency, Format("{0}", stats->GetPlayerStatValue(TrackedStats::TIME_PLAYED)),
                         Format("{0}", stats->GetPlayerStatValue(TrackedStats::TIMES_KILLED_PAST))};
}

// Of the newest copy, which is made after the others.
Task<std::optional<CloudSaveInfo>> CloudSavePanel::RemoteInfo() {
    // Points into saves, which lives in this coroutine's frame and so stays valid across the
    // download below.
    const SDKGameSaveData* newest = nullptr;
    const std::vector<SDKGameSaveData> saves = co_await GameSaveService::Instnace()->QueryRemoteGameSaveForAll();
    // Only the descriptions are looked at, not the saves themselves. With >= the later entry wins
    // a tie: of copies made at 5, 9 and 9 the third is taken.
    for (const SDKGameSaveData& save : saves)
        if (save.GameSave.Name.starts_with("Info_GameSave20240524_") &&
            (!newest || save.GameSave.CreatedAt >= newest->GameSave.CreatedAt))
            newest = &save;
    if (!newest) co_return std::nullopt;
    std::string text;
    // The callback's flag is ignored: content that stays empty is what marks a failed download.
    // The callback writes to a local by reference, so the download has to be awaited here.
    co_await GameSaveService::Instnace()->DownloadFile(newest->GameSave.FileAddress,
                                                       [&text](bool, const std::string& content) { text = content; });
    if (text.empty()) co_return std::nullopt;
    CloudSaveInfo info;
    try {
        ReadJson(text, info);
    } catch (const DataError& error) {
        // A description that can't be read counts as no copy, so the panel shows an empty cloud
        // and not an error.
        Log::Warning("{0}", error.text);
        co_return std::nullopt;
    }
    co_return info;
}

// --- To the cloud ---

// The copies on their way.
static int s_uploads = 0;
WORLD_STATIC(s_uploads);

// Tells the player when the cloud hasn't taken it.
static FreeRoutine Finish(Task<> upload) {
    // Counted before the wait, so that UpBtn_OnClick and WaitUpdateUI see the copy as under way.
    ++s_uploads;
    co_await Until(upload);
    try {
        // Throws again what the upload threw. Catching it here lets the count come down after a
        // failure too; otherwise the button would go on refusing and WaitUpdateUI would go on
        // waiting.
        upload.Result();
    } catch (const std::exception& error) {
        UIComponent* ui = GameEntry::UI();
        UIExtension::OpenFlyTextWindow(ui, UIExtension::GetLocalString(ui, error.what(), error.what()));
    }
    --s_uploads;
}

void CloudSavePanel::UpBtn_OnClick() {
    // Clicks are ignored while an earlier upload is still under way.
    if (s_uploads > 0) return;
    Ask([self = Ref(this)] {
        if (self) self->Upload();
    });
}

void CloudSavePanel::Upload() {
    Log::Message("上传存档Debug:上传存档");
    const std::optional<CloudSaveInfo> info = LocalInfo();
    // Nothing is staged without a complete local save; info is read below without another test.
    if (!info) return Log::Error("本地存档加载失败");
    const GameSaveService& service = *GameSaveService::Instnace();
    CoroutineComponent* routines = GameEntry::Coroutine();
    const std::string statistics = SaveManager::GameSave_Single.GetDefaultfilePattern();
    const FileResult copied = service.StageForCloud(statistics);
    const FileResult described = service.StageInfo(*info);
    // The statistics go up only if their description was staged too, as the description is what
    // RemoteInfo shows of them.
    if (copied && described) {
        routines->Run(Finish(CloudCopies::PushLocalUserGameSaveToRemote(false)));
    } else {
        Log::Error("上传存档失败,复制文件失败:{0}:{1}", statistics, copied.Reason() + described.Reason());
    }
    // The currency is staged and sent on its own, so a failure with the statistics doesn't hold it
    // back, nor the other way round.
    if (const FileResult staged = service.StageForCloud(SaveManager::MetaCurrencyOverride.GetDefaultfilePattern())) {
        routines->Run(Finish(CloudCopies::PushCMOSaveToRemote()));
        Log::Message("#币上传:{0}", info->metaCurrencyNum);
    } else {
        Log::Error("同步频率太高了,复制文件失败:{0}", staged.Reason());
    }
    // Started after the uploads it waits for. If neither could be staged the count is zero, and
    // the panel is refreshed without waiting for a frame.
    routines->Run(this, WaitUpdateUI());
}

Routine CloudSavePanel::WaitUpdateUI() {
    const Ref<CloudSavePanel> self = this;
    {
        // The block ends the waiting sign before UpdateUIShow puts up its own.
        const WaitingSign waiting;
        while (s_uploads > 0) co_await NextFrame();
    }
    // A panel that was closed or hidden meanwhile isn't refreshed.
    if (self && self->gameObject()->IsActive()) UpdateUIShow();
}

// --- From the cloud ---

void CloudSavePanel::DownBtn_OnClick() {
    Ask([self = Ref(this)] {
        if (self) self->DownCloudSave();
    });
}

Task<> CloudSavePanel::DownCloudSave() {
    const Ref<CloudSavePanel> self = this;
    {
        const WaitingSign waiting;
        try {
            co_await LoginGameSaves::TakeAll();
        } catch (const std::exception& error) {
            // A failure is only logged. The refresh below follows either way and shows what the
            // device holds now.
            Log::Warning("The cloud's saves: {0}", error.what());
        }
    }
    if (self && gameObject()->IsActive()) UpdateUIShow();
}

RECORD(CloudSaveInfo, saveTime, metaCurrencyNum, gameTime, passNum);
