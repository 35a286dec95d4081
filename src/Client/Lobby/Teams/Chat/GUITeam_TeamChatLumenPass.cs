using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// Chat entry about a member who has bought the season pass. The other members can take a gift here, once, if they were already in the team
/// at that time.
/// </summary>
public sealed class GUITeam_TeamChatLumenPass : GUIScrollViewChildBase
{
    public UISprite? Spr_PlayerIcon;
    public UISprite? Spr_ItemIcon;
    public UILabel? Label_Name;
    public UILabel? Label_SeasonId;
    public UILabel? Label_ItemCount;
    public UILabel? Label_Timestamp;

    public UITexture? Tex_Banner;

    public SceneObject? Btn_Take;

    private TEAMCHAT post = new();
    private Action? changed;

    private static UserData User => MainSystem.userData;

    public static bool CanTake(TEAMCHAT post) =>
        post.uId != MainSystem.userId && User.GetLumenPassTeam().IsCanReward(post.teamLumenPassSeasonId, post.uId);

    /// <param name="changed">Runs when the gift was taken or is no longer available.</param>
    public void SetInfo(TEAMCHAT entry, Action changed)
    {
        (post, this.changed) = (entry, changed);
        User.GetLumenPassSchedule(entry.teamLumenPassSeasonId, out LumenPassSchedule season);
        bool canTake = CanTake(entry);
        ItemProperty? item = canTake ? DB_OutGame.Instance.FindItemProperty(season.teamBonusItemId) : null;
        Pictures.ShowFace(Spr_PlayerIcon, entry.iconId);
        Label_Name.Write(entry.Name);
        Label_SeasonId.Say("TEAM_PASS_FOR_ALL", StringTable.Get($"TXT_LUMENPASS_SEASON_NAME_{season.rewardGroupId}"));
        Label_Timestamp.Write(entry.GetTimeStampToString("HH:mm"));
        LumenPassWindow.ShowBanner(Tex_Banner, season.rewardGroupId, LumenPassBannerEnum.TEAMBONUS);
        Btn_Take.Show(canTake);
        Spr_ItemIcon.Show(item != null);
        Pictures.Show(Spr_ItemIcon, item?.ITEM_ATLAS, item?.ITEM_IMAGE);
        Label_ItemCount.Write(item == null ? "" : season.teamBonusItemCount.ToCommaString());
    }

    [TrellisEventHandler]
    public void OnClick_TryReward()
    {
        if (
            !User.GetLumenPassSchedule(post.teamLumenPassSeasonId, out LumenPassSchedule season)
            || season.endTimestamp <= KServerTime.GetTime()
        )
        {
            MainSystem.ShowCenterToast(StringTable.Get("TXT_TOAST_TERMINATED_SEASON"));
            changed?.Invoke();
            return;
        }
        Server.Ask<TeamBuyPassRewardResponse>(new TeamBuyPassRewardRequest(post.uId), OnReceived, Server.Stay);
    }

    /// <summary>
    /// Does nothing if the entry is the player's own or he can still take the gift. Otherwise opens the chat menu, or advertises the pass
    /// if he has none.
    /// </summary>
    public override void OnClick()
    {
        if (post.uId == MainSystem.userId || CanTake(post))
            return;
        if (User.CurrentLumenPass.is_lumen)
            GUITeam_ChatPopupMenu.Open(post);
        else
            PopupLumenPassPromotion.Open(static () => SceneLobby.ShowLumenPassUI(LumenPassWindowOpenType.PurchaseProduce));
    }

    private void OnReceived(TeamBuyPassRewardResponse reply)
    {
        if (reply._error != 0)
            MainSystem.ShowCenterToast(StringTable.Get(reply._error == (int)Result.NO_SEASON ? "ERR_1191" : "TXT_TEAM_TOAST_LEFT_MEMBER"));
        else if (reply.goods?.reward is { } reward && DB_OutGame.Instance.FindItemProperty(reward.id) is { } item)
        {
            MainSystem.ShowCenterToast(StringTable.GetFormat("TXT_TOAST_REWARD_GAIN", StringTable.Get(item.ITEM_NAME), reward.amount));
            MainSystem.LogManager.SendLog_LumenPassPointGain();
        }
        MainSystem.RefreshTopbar();
        changed?.Invoke();
    }
}
