using System;

namespace RuneClash.Lobby;

/// <summary>Tells the widgets of the lobby what they need of the player, and the lobby what changed of him.</summary>
internal sealed class LobbyPlayer : IGoodsOfPlayer, IContentLocks
{
    private static LobbyPlayer? instance;

    /// <summary>Once for the whole run.</summary>
    public static void Install()
    {
        if (instance != null)
            return;
        instance = new();
        UITopBar.Goods = instance;
        Ui.ContentLock.Locks = instance;
        PlayerNews news = MainSystem.userData.News;
        news.Goods += MainSystem.RefreshTopbar;
        news.Badges += static () => MainUI.Shown?.BadgeBtnRefresh();
        news.PlayerIcon += static () => MainUI.Shown?.TierImageRefesh();
        news.Events += static () =>
        {
            EventFinishNotifier.GetInstance().Follow();
            MainUI.Shown?.RefreshEvent();
        };
        EventFinishNotifier.GetInstance().Follow();
        news.Quest += static (gain, slotNo) =>
        {
            if (K.Utils.ContentLock.IsOpen(K.Logic.eContentLockType.LumenPass))
                NoticeManager.Instance.Add<Notice_Toast>().SetData_QuestType(gain, slotNo, enumNoticePriority.Toast);
        };
        news.DeckWanted += SceneLobby.ShowDeckEditorUI;
    }

    /// <summary>Gems are counted with the account: bought ones and gifts.</summary>
    public int CountOf(int itemCode) => MainSystem.userData.GetItemCount(itemCode, 0);

    public void OpenShop(UITopBar.TopbarCategory category, UITopBar.TopbarOpenType openType, Action? complete) => SceneLobby.TellNotReady();

    public bool IsOpen(int id) => K.Utils.ContentLock.IsOpen(DB_OutGame.Instance.FindContentLockProperty(id), -1, -1, -1);

    public string? WarningOf(int id) => DB_OutGame.Instance.FindContentLockProperty(id)?.WARNING_TEXT;
}
