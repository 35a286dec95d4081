/*
 * Fills one side of a replay row with a player's name, rank, points, deck and Herald.
 * ReplayListScrollItem calls Show for both sides whenever the row gets a battle, so Show has to
 * replace what the previous player left behind. The deck has two faces: ShowDeck registers
 * OnFaceChanged with the tweener, and the switch button later turns the deck through the same
 * tweener. The two info handlers read the player that Show stored.
 */
using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>One of the two players of a recorded battle, with his deck and his result.</summary>
public sealed class ReplayListPlayer : Component
{
    public UISprite? winIcon;
    public UISprite? spr_PlayerIcon;
    public UISprite? spr_RankIcon;
    public UIFxComponent? fxComp_Rank;
    public Table? tbLine;
    public Table? tbName;
    public UILabel? lbNick;
    public UILabel? lbTeam;
    public UILabel? lbPoint;
    public UILabel? lbCostAvg;

    public DeckUiSimple? deck;
    public DeckCardSlotTweener? deckTween;
    public UILabel? lbDeckSwitch;

    /// <summary>Covers the deck while its cards are face down.</summary>
    public SceneObject? herald;

    public UISprite? hrIcon;
    public UISprite? hrMark;
    public UISprite? spr_MasteryIcon;
    public UILabel? lbHrName;
    public UILabel? lbHrLevel;

    private static readonly Vec3 SevenCards = Vec3.One;
    private static readonly Vec3 EightCards = new(0.9f);

    private PlayerList.Player? player;

    /// <param name="outcome">"win", "lose" or "draw".</param>
    /// <param name="clipPanel">Clips the effects around the player's rank.</param>
    public void Show(PlayerList.Player player, GAME_TYPE mode, string outcome, Panel? clipPanel)
    {
        this.player = player;
        bool isArena = UserData.IsArena(mode);
        if (winIcon.IsAlive())
            winIcon.spriteName = outcome;
        foreach (UISprite? icon in (ReadOnlySpan<UISprite?>)[spr_PlayerIcon, spr_RankIcon])
            icon.Show(!isArena);
        Pictures.ShowFace(spr_PlayerIcon, player.iconId);
        PlayerIconUtil.SetSpriteColor(spr_PlayerIcon, player.rankReal);
        Pictures.ShowRank(spr_RankIcon, player.rankReal);
        // Also runs in arena modes, with rank 0, because a reused row may still hold the previous
        // player's effect.
        RankEffectManager.Show(fxComp_Rank, null, isArena ? 0 : player.rankReal, clipPanel);
        lbNick.Write(player.nick);
        lbTeam.WriteOrHide(player.teamName);
        // Lay out after nick and team are written, because their widths and a hidden team label
        // change the arrangement.
        tbName.OrNone()?.Reposition();
        tbLine.OrNone()?.Reposition();
        lbPoint.Write(player.point.ToCommaString());
        K.Utils.CardInfo.CalcAvgCost(player.deck?.cards ?? [], out float cost, out _);
        lbCostAvg.Write(StringTable.GetNumber("N1", cost));
        ShowDeck(mode == GAME_TYPE.Arena_draft);
        ShowHerald(player.deck?.hr);
    }

    [TrellisEventHandler]
    public void OnShowUserInfo()
    {
        if (player != null && MainSystem.SceneBase_ is SceneLobby)
            SceneLobby.ShowUserInfoUI(player.uid, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
    }

    [TrellisEventHandler]
    public void OnShowHrInfo()
    {
        // Does nothing without a player, deck or Herald, or outside the lobby scene.
        if (player?.deck?.hr is { } card && MainSystem.SceneBase_ is SceneLobby)
            SceneLobby.ShowHRUpgradeInfoUI(card.cardBaseId, card.skinId, enumPrevUIType.reward, card.level);
    }

    [TrellisEventHandler]
    public void OnShowDeckTween()
    {
        // Clicks during a running swap are ignored; otherwise the target is the face not shown
        // now.
        if (deckTween is { IsSwaping: false } tween)
            tween.BeginTween(!tween.IsCardFront, false);
    }

    protected override void HookDisabled() => fxComp_Rank.OrNone()?.ForceDispose();

    private void ShowDeck(bool isDraft)
    {
        if (deck.IsAlive())
            deck.Transform.LocalScale = isDraft ? EightCards : SevenCards;
        // turn the cards face up first, because cards that are face down would be placed closer together
        if (deckTween.IsAlive())
        {
            // Register the callback before the turn starts, so that OnFaceChanged can follow it.
            deckTween.Initialize(0, OnFaceChanged);
            deckTween.BeginTween(true, true);
        }
        deck.OrNone()?.SetDeck(player);
    }

    private void OnFaceChanged(bool isCardMode)
    {
        // True means cards: the cover is hidden and the button offers the aura. The button names
        // the other face, not the current one.
        deck.OrNone()?.SetPhase(isCardMode);
        herald.Show(!isCardMode);
        lbDeckSwitch.Say(isCardMode ? "TXT_BTN_AURA" : "TXT_BTN_CARD");
    }

    private void ShowHerald(Card? card)
    {
        // No card gives no portrait, and no portrait gives no row, so a missing Herald blanks
        // pictures and texts instead of keeping old ones.
        CardPortraitProperty? portrait = card == null ? null : DB_OutGame.Instance.FindCardPortrait(card.cardBaseId, card.skinId);
        Pictures.Show(hrIcon, portrait?.REPLAY_ATLAS, portrait?.REPLAY_PREFAB);
        CardProperty? row = portrait == null ? null : DB.Instance.FindCardProperty(portrait.CARD_ID);
        if (row == null)
            Pictures.Show(hrMark, null, null);
        else
            Pictures.ShowColor(hrMark, row.CARD_COLOR);
        // Depends on the card, not the portrait. -1 stands for no Herald, which keeps it distinct
        // from a Herald with 0 points.
        Pictures.ShowMastery(spr_MasteryIcon, card?.masteryPoint ?? -1);
        lbHrName.Write(portrait == null ? "" : StringTable.Get(portrait.HR_NAME));
        // A portrait is only looked up for an existing card, so card can't be null in the second
        // branch.
        lbHrLevel.Write(portrait == null ? "" : K.Utils.CardInfo.GetHrLevelText(card!.level));
    }
}
