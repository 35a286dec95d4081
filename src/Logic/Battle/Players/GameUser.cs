using System;
using System.Collections.Generic;
using K.Logic.BT;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>One player of a match: his data, his cards, and the hit points of his towers.</summary>
public sealed partial class GameUser
{
    public GameMain gameMain_ = null!;
    public PlayerList.Player player = new();
    public UnitCardDeck cardDeck = new();
    public float costGaugeMax;

    /// <summary>The player's mana.</summary>
    [SameEverywhere]
    public float costGauge;

    /// <summary>By how much abilities have reduced the player's maximum of mana.</summary>
    [SameEverywhere]
    public float costGaugeLimitFromMax;

    /// <summary>Mana for the X mana card that the player is holding. It rises while he holds the card.</summary>
    public float costPreviewUse;

    /// <summary>Mana reserved for commands that have not taken effect yet.</summary>
    public float packetCostGauge;

    /// <summary>How far the card that the player is holding has turned into its kicker card (a stronger card), from 0 to 1.</summary>
    public float transformPreviewUse;

    /// <summary>Points that pay for summoning the Herald.</summary>
    [SameEverywhere]
    public int royalty;
    public int prev_royalty;

    /// <summary>Points that pay for the skill of the Herald.</summary>
    [SameEverywhere]
    public int skillpoint;
    public int prev_skillpoint;
    public float hpMax;
    public float hpCur;

    [SameEverywhere]
    public float manaRegentTime = -1;
    public long hrDeadTimeMs_;
    public Unit? hrUnit_;
    public bool IsSwitchedHRToNormalUnit;
    public Action<bool, GamePacket?>? OnHrSkillReserveListner;
    public Action<bool>? OnHrSkillActiveListner;
    public BT_Difficulty Difficulty;
    public UserAi? UserAI_;
    public bool aiUser;
    public int tier = -1;

    public long UserId => player.uid;
    public enumTeam Team => (enumTeam)player.team;
    public string NickName => player.nick;
    public int Rank => player.rank;
    public int Point => player.point;
    public enumCardColor MapColor => (enumCardColor)(player.deck?.mapColor ?? 0);
    public PlayerList.Player Player_ => player;
    public GameMain GameMain_ => gameMain_;
    public UnitCardDeck Deck => cardDeck;
    public bool IsAiUser_
    {
        set => aiUser = value;
    }

    public int Tier
    {
        get
        {
            if (player.tier > 0)
                return player.tier;
            if (tier <= 0 && DB.Instance.FindTierRankProperty(player.rank) is { } row)
                tier = row.TIER_ID;
            return tier;
        }
    }

    public float HpMax => hpMax;
    public float HpCur => hpCur;
    public int HpRatio => Math.Clamp((int)Math.Ceiling(hpCur / hpMax * 100f), 0, 100);
    public float HpAlpha => K.Utils.Math.Clamp01(hpCur / hpMax);
    public float HpGaugeCell => hpMax / DB.Instance.ConfigData.HP_SCORE_DIVIDE;
    public int HpScore => (int)Math.Ceiling(hpCur / HpGaugeCell);

    public int MyTowerMaxScore => gameMain_?.UnitManager_?.GeMaxScore(Team) ?? 0;
    public int MyTowerLostScore => gameMain_?.UnitManager_?.GetLostScoreWhenDestroy(Team) ?? 0;
    public int MyTowerLeftScore => MyTowerMaxScore + MyTowerLostScore;
    public int EnemyTowerMaxScore => gameMain_?.UnitManager_?.GeMaxScore(EnemyTeam) ?? 0;
    public int EnemyTowerLostScore => gameMain_?.UnitManager_?.GetLostScoreWhenDestroy(EnemyTeam) ?? 0;
    public int EnemyTowerLeftScore => EnemyTowerMaxScore + EnemyTowerLostScore;
    public int MyTowerCurScore => EnemyTowerMaxScore - EnemyTowerLeftScore;

    public int MyTowerCurRatio
    {
        get
        {
            int max = MyTowerMaxScore;
            return max == 0 ? 0 : Math.Clamp((int)Math.Ceiling(MyTowerLeftScore / (float)max * 100f), 0, 100);
        }
    }

    private static GameConfigData Config => DB.Instance.ConfigData;

    public enumTeam EnemyTeam => UtilExtension.EnemyTeam(Team);

    public bool isBottomUser() => gameMain_.UserManager_.BottomUser == this;

    public void SetTeam(enumTeam team) => player.team = (int)team;

    /// <summary>Takes over the player's data and creates the deck from it.</summary>
    public void SetPlayer(PlayerList.Player _player, GameMain gamemain)
    {
        player = _player;
        gameMain_ = gamemain;

        player.deck ??= new CardDeck();
        int expected = GameConfig.Instance.GetDeckCountByTierRankIdx(player.rank) - 1;
        int given = player.deck.cards?.Length ?? 0;
        if (!gamemain.IsTutorial && given < expected)
            LogicMain.DebugLog_.LogErrorFormat("[E] SetPlayer - ServerDeckCount({0}) DB_DeckCount({1})", [given, expected]);

        List<Card> cards = new();
        foreach (Card card in player.deck.cards ?? [])
        {
            if (card != null && !card.IsEmpty())
                cards.Add(new Card(card.cardBaseId, card.level));
        }
        player.deck.cards = [.. cards];
        cardDeck.InitCardDeck(this, player.deck);
    }

    public void Initialize(GameMain gameMain)
    {
        gameMain_ = gameMain;
        aiUser = false;
        Reset();
    }

    /// <summary>Sets mana, royalty and skill points to their values at the start of a battle.</summary>
    public void Reset()
    {
        hrDeadTimeMs_ = 0;
        hrUnit_ = null;
        costGaugeMax = Config.MAX_MANA;
        costGaugeLimitFromMax = 0;
        costGauge =
            gameMain_.IsCardTraining && gameMain_.CardTrainingConfig != null
                ? gameMain_.CardTrainingConfig.INIT_MANA
                : Config.GetInitMana(gameMain_.Rule_.GameMode);
        packetCostGauge = 0;
        promisedCosts.Clear();
        hpMax = 10;
        hpCur = 10;
        ResetPreviewUse();
        SetRoyaltyMax(false, false);
        skillpoint = SkillPointMax;
        prev_skillpoint = skillpoint;
    }

    /// <summary>Called once in each frame of the simulation.</summary>
    public void OnUpdate(float deltaTime)
    {
        costGauge += ManaRegenTime * deltaTime;
        ClipMaxCostGaugeValue();
    }

    public void SetMaxHPUnit(List<Unit>? hpUnit)
    {
        int sum = 0;
        foreach (Unit unit in hpUnit ?? [])
            sum += unit.UnitProp.MAX_HP;
        hpMax = sum;
        hpCur = sum;
    }

    public void SetCurHPUnit(float hp)
    {
        if (hp < hpCur && isBottomUser())
            Watchers.Tell(gameMain_.GameUI_.MyNexusHPWarnning);
        hpCur = Math.Max(hp, 0);
    }
}
