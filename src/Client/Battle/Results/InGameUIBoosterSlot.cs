using System.Collections;
using Gantry;
using K.HTTP;
using K.Logic;
using K.Utils;
using Trellis;

namespace RuneClash.Battle;

/// <summary>The box that the player fills with his wins: the points of this battle arrive one after the other.</summary>
public sealed class InGameUIBoosterSlot : Component
{
    /// <summary>So many wins fill a box; each time its mark is set.</summary>
    private const int WinsForMark = 3;

    public SceneObject? _rewardObj;
    public UILabel? _plusPointLabel;
    public UISprite? _boosterSprite;
    public UILabel? _boosterLabel;
    public ClipPlayer? _checkAni;
    public SceneObject? _pointObj;
    public SceneObject?[] _points = [];
    public UILabel? _resetTimerLabel;

    /// <summary>Seconds between two points.</summary>
    public float _chargingTime = 0.5f;

    private MatchRewardData? m_data;
    private int m_preRewardWins;
    private float m_timer;
    private Routine? m_resetTimerRoutine;

    private static UserData Player => MainSystem.userData;

    /// <returns>Whether it is shown.</returns>
    public bool Set()
    {
        m_preRewardWins = Player.PvpInfo_Bef?.rewardWins ?? 0;
        SetData();
        bool isShown = MainSystem.GameMain.PlayMode_ is enumPlayMode.Multi or enumPlayMode.MultiWithAI && !Player.gameRoom.isFriendlyMatch;
        Obj.SetActive(isShown);
        UIRefresh();
        return isShown;
    }

    /// <summary>The mark is set: the next box goes on with what is left.</summary>
    [TrellisEventHandler]
    public void OnFinishedCheckAni()
    {
        SetData();
        if (m_data is { } box && Player.GetMatchRewardGauge(box.id, m_preRewardWins) != Player.GetMatchRewardGauge(box.id, Player.rewardWins))
            UIRefresh();
    }

    protected override void HookEnabled()
    {
        EndRoutine(m_resetTimerRoutine);
        m_resetTimerRoutine = RunRoutine(ResetTimerRoutine());
    }

    protected override void HookDisabled()
    {
        EndRoutine(m_resetTimerRoutine);
        m_resetTimerRoutine = null;
    }

    protected override void HookFrame()
    {
        if (m_data is not { } box || m_preRewardWins >= Player.rewardWins || (m_timer += Clock.Delta) <= _chargingTime)
            return;
        m_timer = 0;
        int filled = Player.GetMatchRewardGauge(box.id, m_preRewardWins);
        if (filled == Player.GetMatchRewardGauge(box.id, Player.rewardWins))
        {
            if (_checkAni.OrNone()?.Playing() != true)
                OnFinishedCheckAni();
            return;
        }
        ShowPoint(filled, true);
        m_preRewardWins++;
        if (m_preRewardWins % WinsForMark != 0 || !_checkAni.IsAlive())
            return;
        _checkAni.Obj.SetActive(true);
        _checkAni.Rewind();
        _checkAni.Play();
    }

    private void SetData()
    {
        m_data = Player.GetMatchRewardData(Player.GetCurrentMatchRewardIDByWins(m_preRewardWins));
        m_timer = 0;
    }

    private void UIRefresh()
    {
        bool isFull = Player.IsMatchRewardGetMax();
        int gained = Player.lastReward_MatchRewardPoint;
        Write(_plusPointLabel, gained >= 1 ? StringTable.GetFormat("COMMON_DATATYPE4", gained) : "");
        _rewardObj.OrNone()?.SetActive(!isFull);
        _pointObj.OrNone()?.SetActive(!isFull);
        if (m_data is { } box && DB_OutGame.Instance.FindRandomBoxInfoProperty(box.boxGroupId) is { } row)
        {
            if (_boosterSprite.IsAlive())
            {
                _boosterSprite.atlas = MainSystem.AtlasManager.GetAtlas(row.ATLAS);
                _boosterSprite.spriteName = row.IMAGE;
            }
            Write(_boosterLabel, StringTable.GetFormat(row.NAME, Player.rankID));
        }
        _checkAni.OrNone()?.Obj.SetActive(m_data is { } current && Player.IsMatchRewardGet(current.id));
        int filled = m_data == null ? 0 : Player.GetMatchRewardGauge(m_data.id, m_preRewardWins);
        for (int i = 0; i < _points.Length; i++)
            ShowPoint(i, i < filled);
    }

    private void ShowPoint(int index, bool active)
    {
        if (index < 0 || index >= _points.Length || _points[index].OrNone() is not { } point)
            return;
        point.SetActive(active);
        if (active)
            Motion.Jump(point, 1.4f);
    }

    /// <summary>When the whole track is taken: how long until it begins anew.</summary>
    private IEnumerator ResetTimerRoutine()
    {
        if (!_resetTimerLabel.IsAlive())
            yield break;
        _resetTimerLabel.Obj.SetActive(Player.IsMatchRewardGetMax());
        for (int left = Player.GetChargedItemRemainTime(UserData.ResetCoinId); left >= 1; left = Player.GetChargedItemRemainTime(UserData.ResetCoinId))
        {
            Write(_resetTimerLabel, StringTable.GetFormat("TXT_MATCH_REWARD_RESET_TIME", TimeUtil.GetOnesTimeString(left)));
            yield return Wait.Seconds(1);
            if (Player.GetRESETCOIN() <= 0)
                continue;
            Write(_resetTimerLabel, StringTable.Get("TXT_MATCH_REWARD_RESET"));
            yield break;
        }
    }

    private static void Write(UILabel? label, string text)
    {
        if (label.IsAlive())
            label.text = text;
    }
}
