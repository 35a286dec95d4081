using System;
using Gantry;
using K.Logic;
using K.NetworkPackets;
using K.Utils;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>What the player looks at while an opponent is sought: his Herald, the time that passes, and a tip.</summary>
public class OutGameBattleEntryProduce : Component
{
    public TweenPlayer? Tween_EnterBattleFx, Tween_EnterBattle;
    public UILabel? Label_EnterBattleTime, Label_GameType, Label_Match, Label_HrName, Label_HrFlavor, Label_Level, Label_WaitTime;
    public UISprite? Spr_HrProperty;
    public GameTipItem? GameTip;

    /// <summary>All of it, seen while an opponent is sought.</summary>
    public SceneObject? root;

    private readonly KTimer Timer_EnterBattle = new();
    private GAME_TYPE m_GameType;
    private CardPortraitProperty? m_Data;
    private CardProperty? m_cardProp;
    private int m_HrLevel, shownSecond = -1;
    private float lastBattleWaitTime;

    public bool isMatching { get; private set; }

    public void Begin(GAME_TYPE gameType, CardPortraitProperty? cardPortraitProp)
    {
        (m_GameType, m_Data, isMatching) = (gameType, cardPortraitProp, true);
        if (MainSystem.GetTopbar() is { } bar && bar.IsVisible())
            bar.SetGray(true);
        m_cardProp = cardPortraitProp == null ? null : DB.Instance.FindCardProperty(cardPortraitProp.CARD_ID);
        m_HrLevel = MainSystem.userData.GetHeraldLevel();
        RefreshUI();
    }

    public void RefreshUI()
    {
        bool isKnown = m_Data != null;
        Write(Label_HrName, isKnown ? StringTable.Get(m_Data!.HR_NAME) : "");
        Write(Label_HrFlavor, m_cardProp?.GetCARD_OUTGAME_CARD_FLAVOR() ?? "");
        Write(Label_Level, isKnown && m_HrLevel != 0 ? CardInfo.GetCardLevelText(m_HrLevel, false) : "");
        Spr_HrProperty.OrNone()?.Obj.SetActive(m_cardProp != null);
        if (Spr_HrProperty.IsAlive() && m_cardProp != null)
        {
            Spr_HrProperty.atlas = MainSystem.AtlasManager.GetAtlas(DB_OutGame.Instance.GetColorIconAtlas(m_cardProp.CARD_COLOR));
            Spr_HrProperty.spriteName = DB_OutGame.Instance.GetColorIconSpriteName(m_cardProp.CARD_COLOR);
        }
        if (!isKnown)
        {
            Write(Label_Match, "");
            Write(Label_GameType, "");
        }
        else if (m_GameType == GAME_TYPE.pvp)
        {
            Write(Label_Match, StringTable.Get("TXT_MATCHING_BATTLE"));
            Write(Label_GameType, StringTable.Get("TXT_LOBBY_RIGHT_BNT_BATTLE"));
        }
        else if (m_GameType is GAME_TYPE.Arena_draft or GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_standard or GAME_TYPE.Arena_sealed_trial)
        {
            Write(Label_Match, StringTable.Get("TXT_MATCHING_TOURNAMENT"));
            Write(Label_GameType, StringTable.Get("TXT_LOBBY_RIGHT_BNT_TOURNAMENT"));
        }
        Label_WaitTime.OrNone()?.Obj.SetActive(false);
        RefreshGameTipUI();
    }

    public void RefreshGameTipUI() => GameTip.OrNone()?.InitForDefault(MainSystem.userData.matchPoint);

    public void SetBeginByTimer()
    {
        root.OrNone()?.SetActive(true);
        if (Tween_EnterBattle is { Enabled: false })
            Tween_EnterBattle.Enabled = true;
        if (!Timer_EnterBattle.IsStart())
            Timer_EnterBattle.StartStopWatch();
        shownSecond = -1;
    }

    [TrellisEventHandler]
    public void SetBeginByFx()
    {
        if (!Tween_EnterBattleFx.IsAlive())
            return;
        Tween_EnterBattleFx.Enabled = false;
        Tween_EnterBattleFx.Enabled = true;
    }

    /// <param name="sec">As the server expects it; whole hours are left out.</param>
    public void SetWaitTime(int sec)
    {
        if (!Label_WaitTime.IsAlive())
            return;
        Label_WaitTime.Obj.SetActive(true);
        Label_WaitTime.text = StringTable.GetFormat("ENTRY_PROCESS_EXPECTATION_TIME", sec / 60 % 60, sec % 60);
    }

    public void Update()
    {
        if (!Timer_EnterBattle.IsStart() || !Label_EnterBattleTime.IsAlive() || (int)GetBattleWaitTime() == shownSecond)
            return;
        shownSecond = (int)GetBattleWaitTime();
        Label_EnterBattleTime.text = $"{shownSecond / 60 % 60:00} : {shownSecond % 60:00}";
    }

    public void End()
    {
        root.OrNone()?.SetActive(false);
        Tween_EnterBattleFx.OrNone()?.Enabled = false;
        Tween_EnterBattle.OrNone()?.Enabled = false;
        lastBattleWaitTime = Timer_EnterBattle.IsStart() ? GetBattleWaitTime() : 0;
        Timer_EnterBattle.Stop();
        if (isMatching)
            MainSystem.GetTopbar()?.SetGray(false);
        isMatching = false;
    }

    public float GetBattleWaitTime() => Timer_EnterBattle.GetRemainTime();

    public float GetLastBattleWaitTime() => MathF.Max(0, lastBattleWaitTime);

    private static void Write(UILabel? label, string text)
    {
        if (label.IsAlive())
            label.text = text;
    }
}
