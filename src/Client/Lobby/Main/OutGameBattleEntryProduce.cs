using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Shown during the search for an opponent: the elapsed time, a tip and, except in the arenas, the player's Herald.</summary>
public class OutGameBattleEntryProduce : Component
{
    public TweenPlayer? Tween_EnterBattleFx;
    public TweenPlayer? Tween_EnterBattle;
    public UILabel? Label_EnterBattleTime;
    public UILabel? Label_GameType;
    public UILabel? Label_Match;
    public UILabel? Label_HrName;
    public UILabel? Label_HrFlavor;
    public UILabel? Label_Level;
    public UILabel? Label_WaitTime;
    public UISprite? Spr_HrProperty;
    public GameTipItem? GameTip;

    /// <summary>The parent of all these widgets. It is active only during a search.</summary>
    public SceneObject? root;

    private readonly KTimer stopwatch = new();
    private GAME_TYPE gameType;
    private CardPortraitProperty? portrait;
    private CardProperty? card;
    private int level;
    private int shownSecond = -1;
    private float lastBattleWaitTime;

    public bool isMatching { get; private set; }

    public void Begin(GAME_TYPE gameType, CardPortraitProperty? cardPortraitProp)
    {
        this.gameType = gameType;
        portrait = cardPortraitProp;
        isMatching = true;
        if (MainSystem.GetTopbar() is { } bar && bar.IsVisible())
            bar.SetGray(true);
        card = cardPortraitProp == null ? null : DB.Instance.FindCardProperty(cardPortraitProp.CARD_ID);
        level = MainSystem.userData.GetHeraldLevel();
        RefreshUI();
    }

    public void RefreshUI()
    {
        bool isKnown = portrait != null;
        Label_HrName.Write(isKnown ? StringTable.Get(portrait!.HR_NAME) : "");
        Label_HrFlavor.Write(card?.GetCARD_OUTGAME_CARD_FLAVOR() ?? "");
        Label_Level.Write(isKnown && level != 0 ? CardInfo.GetCardLevelText(level, false) : "");
        Spr_HrProperty.Show(card != null);
        if (Spr_HrProperty.IsAlive() && card != null)
        {
            Spr_HrProperty.atlas = MainSystem.AtlasManager.GetAtlas(DB_OutGame.Instance.GetColorIconAtlas(card.CARD_COLOR));
            Spr_HrProperty.spriteName = DB_OutGame.Instance.GetColorIconSpriteName(card.CARD_COLOR);
        }
        if (!isKnown)
        {
            Label_Match.Write("");
            Label_GameType.Write("");
        }
        else if (gameType == GAME_TYPE.pvp)
        {
            Label_Match.Say("TXT_MATCHING_BATTLE");
            Label_GameType.Say("TXT_LOBBY_RIGHT_BNT_BATTLE");
        }
        else if (UserData.IsArena(gameType))
        {
            Label_Match.Say("TXT_MATCHING_TOURNAMENT");
            Label_GameType.Say("TXT_LOBBY_RIGHT_BNT_TOURNAMENT");
        }
        Label_WaitTime.Show(false);
        RefreshGameTipUI();
    }

    public void RefreshGameTipUI() => GameTip.OrNone()?.InitForDefault(MainSystem.userData.matchPoint);

    public void SetBeginByTimer()
    {
        root.Show(true);
        if (Tween_EnterBattle is { Enabled: false })
            Tween_EnterBattle.Enabled = true;
        if (!stopwatch.IsStart())
            stopwatch.StartStopWatch();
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

    /// <param name="sec">
    /// The waiting time that the server expects, or 0 if it is unknown. Only its minutes and seconds are shown, not its hours.
    /// </param>
    public void SetWaitTime(int sec)
    {
        if (!Label_WaitTime.IsAlive())
            return;
        Label_WaitTime.Obj.SetActive(sec > 0);
        Label_WaitTime.text = StringTable.GetFormat("ENTRY_PROCESS_EXPECTATION_TIME", sec / 60 % 60, sec % 60);
    }

    public void Update()
    {
        if (!stopwatch.IsStart() || !Label_EnterBattleTime.IsAlive() || (int)GetBattleWaitTime() == shownSecond)
            return;
        shownSecond = (int)GetBattleWaitTime();
        Label_EnterBattleTime.text = $"{shownSecond / 60 % 60:00} : {shownSecond % 60:00}";
    }

    /// <summary>Stops the elapsed time, when an opponent has been found or the search ends.</summary>
    public void StopTimer()
    {
        if (!stopwatch.IsStart())
            return;
        lastBattleWaitTime = GetBattleWaitTime();
        MainSystem.LogManager.MatchWaitTime = (int)lastBattleWaitTime;
        stopwatch.Stop();
    }

    public void End()
    {
        StopTimer();
        root.Show(false);
        Tween_EnterBattleFx.OrNone()?.Enabled = false;
        Tween_EnterBattle.OrNone()?.Enabled = false;
        // A search that leads to a battle doesn't call `End`, so the top bar stays grey. The next lobby calls `End` when it opens.
        MainSystem.GetTopbar()?.SetGray(false);
        isMatching = false;
    }

    /// <summary>0 while the Herald still gets ready. The player can cancel the search then, too.</summary>
    public float GetBattleWaitTime() => stopwatch.IsStart() ? stopwatch.GetRemainTime() : 0;

    public float GetLastBattleWaitTime() => MathF.Max(0, lastBattleWaitTime);
}
