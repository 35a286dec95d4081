using K.HTTP;
using Orvick;

namespace RuneClash.Accounts;

/// <summary>
/// What the client knows of the player: one as long as he plays here, see <see cref="MainSystem.userData"/>. Replies are merged into it
/// before the screen that asked hears of them, and what a reply does not name stays as it was.
/// </summary>
public sealed partial class UserData : UserDataCommon
{
    /// <summary>No count was taken before the last merge.</summary>
    public const int VLLOG_MONEY_BEFORE_INITIALIZE = -1;

    /// <summary>None before the login.</summary>
    public User? user;

    /// <summary>Not empty while logged in.</summary>
    public string sid = "";

    /// <summary>Whose change which screens follow.</summary>
    public PlayerNews News { get; init; } = new();

    public int m_LastHrId;
    public int m_LastHrSkinId;
    public int lastTutorialID;
    public int lastCardTrainingID;

    // what the last battle brought, for the lobby to count up
    public int lastReward_RankRewardPoint;
    public int lastReward_LumenPoint;
    public int lastReward_MatchRewardPoint;
    public int lastReward_HrMastetyPoint;
    public bool isNoticeRankChange;
    public TierRankProperty? prevTierRank;
    public TierRankProperty? nextTierRank;
    public int prevTopRank = -1;
    public int nextTopRank = -1;

    public bool m_IsResumeDraft;

    /// <summary>The next change of scene logs in again.</summary>
    public bool isExpired;

    public bool Reconnected;

    /// <summary>Keeps what one account has seen apart from another's.</summary>
    public static string PlayerId => VelmoraSDK.PlayerId;

    public User? USER
    {
        get => user;
        set => user = value;
    }

    public bool IsLogined => !string.IsNullOrEmpty(sid);

    public bool IsLoaded { get; set; }

    public int userType { get; set; }

    public int userTypeDayCount { get; set; }

    public enumLoginType loginType { get; set; }

    public long PreviousLoginTime { get; set; }

    public int totalPlayCount { get; set; }

    public K.NetworkPackets.ResumeDraft? ResumeDraftData { get; set; }

    public K.NetworkPackets.DraftCardList? ResumeDraftCardList { get; set; }

    public int TotalModeWinCount => user?.totalModeWinCount ?? 0;

    public int deckSlotCount => user?.deckSlots ?? 0;

    public static int deckSlotMaxCount => DB.Instance.ConfigData.DECK_MAXIMUM_SIZE;

    public void SetupUser() => IsLoaded = false;

    /// <summary>Forgets the session; what the player owns stays until the next login replaces it.</summary>
    public void OnRestart()
    {
        IsLoaded = false;
        ClearGameRoomInfo();
        observePrevUI = enumPrevUIType.none;
        ClearObserveRoomInfo();
        ClearObserveList();
        ClearReplay();
        sid = "";
        serverNotice = null;
        MainSystem.EncryptionPassword = null;
        MainSystem.HrMasteryManager_.SetPrevHr(null);
        ResetTutorial();
    }

    public void ResetTutorial()
    {
        lastTutorialID = 0;
        Lessons.Teacher?.Reset();
        Lessons.Teacher?.OnTutorialEndUIOff();
    }

    /// <summary>The name that the server gave is none.</summary>
    public bool IsNotCreatedNickName() => string.IsNullOrEmpty(nick) || nick.Contains('#');
}
