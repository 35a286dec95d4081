using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Battle;

/// <summary>Shows the player's next reward box on the result screen, and the point that a victory adds to it.</summary>
public sealed class InGameUIBoosterSlot : Component
{
    public SceneObject? _rewardObj;
    public UILabel? _plusPointLabel;
    public UISprite? _boosterSprite;
    public UILabel? _boosterLabel;
    public ClipPlayer? _checkAni;
    public SceneObject? _pointObj;
    public SceneObject?[] _points = [];

    /// <summary>Empty places for the points that the box needs.</summary>
    public SceneObject?[] places = [];

    /// <summary>Tells how many wins are missing for the box.</summary>
    public UILabel? toGoLabel;

    /// <summary>Distance by which <see cref="toGoLabel"/> is moved to the right when <see cref="_plusPointLabel"/> is shown.</summary>
    public float toGoShift = 52;

    public UILabel? _resetTimerLabel;

    /// <summary>Seconds before each new point appears.</summary>
    public float _chargingTime = 0.5f;

    private MatchRewardData? current;
    private int shownWins;
    private Vec3? toGoPlace;
    private float timer;
    private Routine? resetTimerRoutine;

    private static UserData Player => MainSystem.userData;

    /// <returns>Whether this object is shown.</returns>
    public bool Set()
    {
        shownWins = Player.PvpInfo_Bef?.rewardWins ?? 0;
        SetData();
        bool isShown = MainSystem.GameMain.PlayMode_ is enumPlayMode.Multi or enumPlayMode.MultiWithAI && !Player.gameRoom.isFriendlyMatch;
        Obj.SetActive(isShown);
        UIRefresh();
        return isShown;
    }

    /// <summary>Called when the mark on a full box has appeared. Goes on with the next box if there are more wins.</summary>
    [TrellisEventHandler]
    public void OnFinishedCheckAni()
    {
        SetData();
        if (current is { } box && Player.GetMatchRewardGauge(box.id, shownWins) != Player.GetMatchRewardGauge(box.id, Player.rewardWins))
            UIRefresh();
    }

    protected override void HookEnabled()
    {
        EndRoutine(resetTimerRoutine);
        resetTimerRoutine = RunRoutine(ResetTimerRoutine());
    }

    protected override void HookDisabled()
    {
        EndRoutine(resetTimerRoutine);
        resetTimerRoutine = null;
    }

    protected override void HookFrame()
    {
        if (current is not { } box || shownWins >= Player.rewardWins)
            return;
        timer += Clock.Delta;
        if (timer <= _chargingTime)
            return;
        timer = 0;
        int filled = Player.GetMatchRewardGauge(box.id, shownWins);
        if (filled == Player.GetMatchRewardGauge(box.id, Player.rewardWins))
        {
            if (_checkAni.OrNone()?.Playing() != true)
                OnFinishedCheckAni();
            return;
        }
        ShowPoint(filled, true);
        shownWins++;
        // a full box gets a check mark
        if (shownWins < box.point || !_checkAni.IsAlive())
            return;
        _checkAni.Obj.SetActive(true);
        _checkAni.Rewind();
        _checkAni.Play();
    }

    private void SetData()
    {
        current = Player.GetMatchRewardData(Player.GetCurrentMatchRewardIDByWins(shownWins));
        timer = 0;
    }

    private void UIRefresh()
    {
        bool isFull = Player.IsMatchRewardGetMax();
        int gained = Player.lastReward_MatchRewardPoint;
        _plusPointLabel.Write(gained >= 1 ? StringTable.GetFormat("COMMON_DATATYPE4", gained) : "");
        WriteWinsToGo(gained >= 1);
        _rewardObj.Show(!isFull);
        _pointObj.Show(!isFull);
        if (current is { } box && DB_OutGame.Instance.FindRandomBoxInfoProperty(box.boxGroupId) is { } row)
        {
            if (_boosterSprite.IsAlive())
            {
                _boosterSprite.atlas = MainSystem.AtlasManager.GetAtlas(row.ATLAS);
                _boosterSprite.spriteName = row.IMAGE;
            }
            _boosterLabel.Say(row.NAME, Player.rankID);
        }
        _checkAni.Show(current != null && Player.IsMatchRewardGet(current.id));
        int filled = current == null ? 0 : Player.GetMatchRewardGauge(current.id, shownWins);
        for (int i = 0; i < _points.Length; i++)
            ShowPoint(i, i < filled);
        for (int i = 0; i < places.Length; i++)
            places[i].Show(i < (current?.range ?? 0));
    }

    /// <summary>Shows how many wins are missing for the box, also after a defeat.</summary>
    private void WriteWinsToGo(bool hasGained)
    {
        if (current is not { } box || !toGoLabel.IsAlive())
            return;
        int left = System.Math.Max(box.point - Player.rewardWins, 0);
        toGoLabel.Write(
            left switch
            {
                0 => StringTable.Get("TXT_RESULT_BOX_FULL"),
                1 => StringTable.Get("TXT_RESULT_BOX_ONE"),
                _ => StringTable.GetFormat("TXT_RESULT_BOX_LEFT", left),
            }
        );
        toGoPlace ??= toGoLabel.Transform.LocalPosition;
        toGoLabel.Transform.LocalPosition = toGoPlace.Value + new Vec3(hasGained ? toGoShift : 0, 0, 0);
    }

    private void ShowPoint(int index, bool active)
    {
        if (index < 0 || index >= _points.Length || _points[index].OrNone() is not { } point)
            return;
        point.SetActive(active);
        if (active)
            Motion.Jump(point, 1.4f);
    }

    /// <summary>Shows the time until the boxes start again, once the player has got all of them.</summary>
    private IEnumerator ResetTimerRoutine()
    {
        if (!_resetTimerLabel.IsAlive())
            yield break;
        _resetTimerLabel.Obj.SetActive(Player.IsMatchRewardGetMax());
        int left = Player.GetChargedItemRemainTime(UserData.ResetCoinId);
        while (left >= 1)
        {
            _resetTimerLabel.Say("TXT_MATCH_REWARD_RESET_TIME", TimeUtil.GetOnesTimeString(left));
            yield return Wait.Seconds(1);
            left = Player.GetChargedItemRemainTime(UserData.ResetCoinId);
            if (Player.GetRESETCOIN() <= 0)
                continue;
            _resetTimerLabel.Say("TXT_MATCH_REWARD_RESET");
            yield break;
        }
    }
}
