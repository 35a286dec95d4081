using K.HTTP;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>
/// The match reward boxes in the lobby, which the player fills by winning ranked battles. Only the current one and the next one are shown.
/// </summary>
public sealed partial class UIBoosterSlot : Component
{
    public enum UIBoosterBoxStatus
    {
        /// <summary>All boxes are opened. The next ones come after some time, or for gems.</summary>
        Empty = 0,

        /// <summary>The player is still filling the current box.</summary>
        NotOpened = 1,

        /// <summary>The current box is full and can be opened.</summary>
        Opened = 2,

        /// <summary>All boxes are opened, and the player has a reset coin, which pays for the next ones.</summary>
        ResetWaiting = 3,
        End = 4,
    }

    [Authored]
    public sealed class UIBoosterSlotItem
    {
        public UIBoosterBoxStatus status;
        public SceneObject? obj;
        public UILabel? label;
    }

    public List<UIBoosterSlotItem> slotList = [];

    /// <summary>The boxes. The first one is the current one.</summary>
    public UISprite?[] _rewardArr = [];

    /// <summary>The lit points. As many are shown as the player has won for the current box.</summary>
    public SceneObject?[] _gaugeArr = [];

    /// <summary>The places of the points. As many are shown as the current box needs.</summary>
    public SceneObject?[] places = [];
    public Grid? pointRow;

    public SceneObject? _firstRewardFx;

    /// <summary>Has the clips "open", "sort" and "reset".</summary>
    public ClipPlayer? _rewardAni;

    private List<MatchRewardData> dataList = [];
    private Routine? resetTimeRoutine;

    public UIBoosterBoxStatus m_BoxStatus
    {
        get
        {
            if (User.IsMatchRewardGetMax())
                return User.GetRESETCOIN() > 0 ? UIBoosterBoxStatus.ResetWaiting : UIBoosterBoxStatus.Empty;
            return User.GetMatchRewardStatus(CurrentId) == UserData.MatchRewardStatus.Complete
                ? UIBoosterBoxStatus.Opened
                : UIBoosterBoxStatus.NotOpened;
        }
    }

    private static UserData User => MainSystem.userData;

    private int CurrentId => dataList.FirstOrDefault()?.id ?? 0;

    /// <summary>Updates everything from the player's data.</summary>
    public void OnSetting()
    {
        dataList = User.GetMatchRewardList(true);
        // only players who have bought the Lumen Pass get its bonus box
        int bonus = dataList.FindIndex(static box => box.isPassBonus);
        if (bonus >= 0 && !User.CurrentLumenPass.is_lumen)
            dataList.RemoveAt(bonus);
        UIRefresh();
    }

    /// <param name="wins">The player's wins since the boxes were last reset. Below 0, his present number is used.</param>
    public void UIRefresh_Gauge(int wins)
    {
        int filled = User.GetMatchRewardGauge(CurrentId, wins);
        int range = User.IsMatchRewardGetMax() ? 0 : User.GetMatchRewardData(CurrentId)?.range ?? 0;
        for (int i = 0; i < places.Length; i++)
            places[i].Show(i < range);
        for (int i = 0; i < _gaugeArr.Length; i++)
            _gaugeArr[i].Show(i < Math.Min(filled, range));
        pointRow.OrNone()?.Reposition();
    }

    /// <summary>Shows the point that the player has won in the last battle.</summary>
    public void LastRewardSlotRoutine()
    {
        if (Array.Find(_gaugeArr, static point => point.IsAlive() && !point.Active) is not { } next)
            return;
        next.SetActive(true);
        Motion.Jump(next, 1.4f);
    }

    protected override void HookEnabled()
    {
        // a page may have covered the lobby while a box was opening, which makes the box larger
        _rewardAni.ForwardAnimation();
        // Add a reset coin that has become due meanwhile. The lobby tells the player about it, so the slot must not reset the boxes itself.
        User.GetChargedItemRemainTime(UserData.ResetCoinId);
        OnSetting();
    }

    private void UIRefresh()
    {
        if (ShowFace() is { } shown)
        {
            EndRoutine(resetTimeRoutine);
            resetTimeRoutine = shown.status == UIBoosterBoxStatus.Empty && Obj.Active ? RunRoutine(ResetTimerRoutine(shown.label)) : null;
        }
        UIRefresh_Booster();
    }

    /// <summary>Shows the part that belongs to the current status, and hides the others.</summary>
    private UIBoosterSlotItem? ShowFace()
    {
        UIBoosterBoxStatus status = m_BoxStatus;
        foreach (UIBoosterSlotItem face in slotList)
            face.obj.Show(false);
        UIBoosterSlotItem? shown = slotList.FindLast(face => face.status == status);
        shown?.obj.Show(true);
        return shown;
    }

    private void UIRefresh_Booster()
    {
        for (int i = 0; i < _rewardArr.Length; i++)
        {
            if (_rewardArr[i].OrNone() is not { } picture)
                continue;
            RandomBoxInfoProperty? row = i < dataList.Count ? DB_OutGame.Instance.FindRandomBoxInfoProperty(dataList[i].boxGroupId) : null;
            picture.Obj.SetActive(row != null);
            if (row == null)
                continue;
            picture.atlas = MainSystem.AtlasManager.GetAtlas(row.LOBBY_ATLAS);
            picture.spriteName = row.LOBBY_IMAGE;
        }
        UIRefresh_FirstRewardFx(true);
        UIRefresh_Gauge(-1);
    }

    private void UIRefresh_FirstRewardFx(bool play) => _firstRewardFx.Show(play && m_BoxStatus == UIBoosterBoxStatus.Opened);
}
