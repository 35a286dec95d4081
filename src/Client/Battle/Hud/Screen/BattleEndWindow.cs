/*
 * Presents the outcome of a finished match and offers two ways on. `Show` asks the match's rule
 * for a draw or a win, seen from the player at the bottom, fills the labels and pictures from
 * that, and only then makes the window visible. The buttons call the static actions `Again` and
 * `Leave`; a button whose action is null does nothing.
 */
using System;
using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.Battle;

/// <summary>Who won and why, and the way on.</summary>
public sealed class BattleEndWindow : Component
{
    public UITexture? banner;
    public UILabel? wordLabel;
    public UILabel? winnerLabel;
    public UILabel? scoreLabel;
    public UILabel? reasonLabel;
    public UISprite? ownFace;
    public UISprite? enemyFace;

    /// <summary>Set by whoever started the battle.</summary>
    public static Action? Again { get; set; }

    public static Action? Leave { get; set; }

    public void Show(GameMain match, enumGameResult result)
    {
        GameUser? own = match.UserManager_.BottomUser, enemy = match.UserManager_.TopUser;
        // Without both players there is nothing to compare, and the window stays as it is.
        if (own == null || enemy == null)
            return;
        bool isDraw = match.Rule_.IsDraw(), isWon = match.Rule_.IsWin(own.Team);
        if (banner.IsAlive())
            banner.mainTexture = Assets.LoadOrStandIn<Texture>("ui/pictures/banner_" + (isDraw ? "draw" : isWon ? "win" : "lose"));
        Write(wordLabel, StringTable.Get("TXT_BATTLE_END_" + (isDraw ? "DRAWN" : isWon ? "VICTORY" : "DEFEAT")));
        Write(winnerLabel, isDraw ? StringTable.Get("TXT_BATTLE_END_NOBODY") : StringTable.GetFormat("TXT_BATTLE_END_WINNER", isWon ? own.NickName : enemy.NickName));
        // Each side scores what the other team has lost. The sign is reversed, so a lost score of
        // -2 counts as 2 points.
        int ownScore = -match.UnitManager_.GetLostScoreWhenDestroy(enemy.Team), enemyScore = -match.UnitManager_.GetLostScoreWhenDestroy(own.Team);
        Write(scoreLabel, $"{ownScore} : {enemyScore}");
        Write(reasonLabel, StringTable.Get(ReasonOf(match, own, enemy, isDraw, isWon)));
        Face(ownFace, own);
        Face(enemyFace, enemy);
        Obj.SetActive(true);
        Log.Info($"The battle is over: {winnerLabel.OrNone()?.text}, {ownScore} : {enemyScore}");
    }

    [TrellisEventHandler]
    public void OnAgain() => Again?.Invoke();

    [TrellisEventHandler]
    public void OnLeave() => Leave?.Invoke();

    /// <summary>
    /// The order decides: a fallen main tower goes before extra time, and extra time counts only
    /// while the time isn't over. A win by the main tower in extra time thus gives
    /// `TXT_BATTLE_END_MAIN_WON`.
    /// </summary>
    private static string ReasonOf(GameMain match, GameUser own, GameUser enemy, bool isDraw, bool isWon)
    {
        if (isDraw)
            return "TXT_BATTLE_END_DRAW";
        GameUser loser = isWon ? enemy : own;
        string side = isWon ? "WON" : "LOST";
        if (match.UnitManager_.CheckNexusIsDestroy(loser.Team))
            return "TXT_BATTLE_END_MAIN_" + side;
        return (match.Rule_.isTimeEvent(enumGameTimeEvent.ExtraTime) && !match.Rule_.IsTimeOver ? "TXT_BATTLE_END_EXTRA_" : "TXT_BATTLE_END_TOWERS_") + side;
    }

    private static void Face(UISprite? sprite, GameUser user)
    {
        // A deck without a Herald gives `face_0`.
        if (sprite.IsAlive())
            sprite.spriteName = "face_" + Numerals.Of(user.Deck.HeraldCard?.CardBaseId ?? 0);
    }

    private static void Write(UILabel? label, string text)
    {
        if (label.IsAlive())
            label.text = text;
    }
}
