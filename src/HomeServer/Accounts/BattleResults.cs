using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>
/// Writes the results of battles, except friendly matches, into the accounts of the players, whether they are still connected or not.
/// </summary>
public static class BattleResults
{
    public static void Apply(AccountStore accounts, BattleRoom room, long now)
    {
        if (room.IsFriendly || room.Winner is not { } winner)
            return;
        foreach (Seat seat in room.Seats.Where(static seat => !seat.IsComputer))
        {
            Deeds deeds = room.DeedsOf(seat.Player.uid) ?? new Deeds();
            Apply(accounts, seat.Player, room.Mode, seat.OutcomeFor(winner), deeds, now, room.Matched);
        }
    }

    /// <param name="outcome">1 for a victory, 0 for a draw, -1 for a defeat.</param>
    /// <param name="matched">
    /// When the players were matched; null = now. The battle counts for the arena that was open then, even if it has closed since. That can
    /// be hours ago, because a battle goes on after the computer has slept.
    /// </param>
    public static void Apply(
        AccountStore accounts,
        PlayerList.Player player,
        GAME_TYPE mode,
        int outcome,
        Deeds deeds,
        long now,
        long? matched = null
    )
    {
        if (accounts.Change(player.uid) is not { } account)
            return;
        TimeGoesBy.Update(account, now);
        account.playCount++;
        account.lostInARow = outcome < 0 ? account.lostInARow + 1 : 0;
        account.lossSoftened = 0;
        account.placeBefore = RankingCommands.PlaceOf(accounts, player.uid, now);
        Letters.Comfort(account, now);
        if (mode == GAME_TYPE.pvp)
            ApplyRanked(account, player, outcome, now);
        else
            ApplyArena(account, mode, outcome, matched ?? now);
        CountDeeds(accounts, account, player, outcome, deeds, now);
        Letters.Write(account, now);
    }

    private static enumCardColor ColorOf(int card) => DB.Instance.FindCardProperty(card)?.CARD_COLOR ?? enumCardColor.COLORLESS;

    private static void ApplyRanked(Account account, PlayerList.Player player, int outcome, long now)
    {
        PvpInfo pvp = account.pvp;
        bool hasPass = pvp.totalWinCount >= ServerTables.Rewards.Config.pass_get_win_count;
        pvp.totalPlayCount++;
        pvp.seasonPlayCount++;
        if (outcome > 0)
        {
            pvp.totalWinCount++;
            pvp.seasonWinCount++;
            pvp.rewardWins++;
        }
        else if (outcome < 0)
        {
            pvp.totalLoseCount++;
            pvp.seasonLoseCount++;
        }
        if (ServerTables.Rewards.Battles.TryGetValue(pvp.seasonRank, out BattleRewardProperty? reward))
        {
            K.HTTP.Card? herald = account.cards.Find(card => card.cardBaseId == player.deck?.hr?.cardBaseId);
            int change = outcome switch
            {
                > 0 => reward.WIN_POINT,
                < 0 => Soften(account, reward.LOSE_POINT, herald),
                _ => 0,
            };
            pvp.seasonPoint = Math.Max(0, pvp.seasonPoint + change);
            // the pass is locked until the player has won enough battles
            if (hasPass)
                AddPassPoints(account, outcome > 0 ? reward.WIN_PASS_POINT : reward.LOSE_PASS_POINT, now);
            if (herald != null)
                herald.masteryPoint += outcome > 0 ? reward.WIN_MASTERY : reward.LOSE_MASTERY;
        }
        foreach (K.NetworkPackets.Card played in (player.deck?.cards ?? []).Append(player.deck?.hr ?? new()))
        {
            if (outcome > 0 && account.cards.Find(card => card.cardBaseId == played.cardBaseId) is { } card)
                card.winCount++;
        }
        Ranks.Place(pvp);
    }

    /// <summary>Reduces the lost rank points by a percentage that depends on the Herald's mastery.</summary>
    private static int Soften(Account account, int loss, K.HTTP.Card? herald)
    {
        int percent = 0;
        if (loss < 0 && herald != null)
            percent = ServerTables.Rewards.Masteries.Last(grade => grade.EXP <= herald.masteryPoint).LOSE_CORRECTION;
        account.lossSoftened = percent;
        return loss * (100 - percent) / 100;
    }

    /// <summary>Counts a battle in the player's arena run. A draw is neither a victory nor a defeat.</summary>
    private static void ApplyArena(Account account, GAME_TYPE mode, int outcome, long matched)
    {
        if (ModeSeasons.RunOf(account, mode, matched) is not { } inside)
            return;
        if (outcome > 0)
        {
            inside.Run.win++;
            account.user.totalModeWinCount++;
            account.user.winFromArena++;
        }
        else if (outcome < 0)
            inside.Run.lose++;
        // MODE_LOSE is 0 for trial runs, which don't count as cleared arenas
        if (outcome > 0 && inside.Run.win == inside.Rules.MODE_WIN && inside.Rules.MODE_LOSE > 0)
            account.arenasCleared++;
    }

    private static void CountDeeds(AccountStore accounts, Account account, PlayerList.Player player, int outcome, Deeds deeds, long now)
    {
        TeamState? team = accounts.Teams.Change(account.teamId);
        enumCardColor herald = ColorOf(player.deck?.hr?.cardBaseId ?? 0);
        QuestCommands.Count(account, QUEST_GOAL.Battles, 0, 1);
        QuestCommands.Count(account, QUEST_GOAL.HeraldBattles, (int)herald, 1);
        QuestCommands.Count(account, QUEST_GOAL.Towers, 0, deeds.Towers);
        QuestCommands.Count(account, QUEST_GOAL.MainTowers, 0, deeds.HasToppledMain ? 1 : 0);
        if (outcome > 0)
        {
            if (deeds.HasToppledMain)
                account.user.winByDesTower++;
            QuestCommands.Count(account, QUEST_GOAL.Wins, 0, 1);
            CountForTeam(enumTeamMission.BattleWin, herald, 1);
        }
        CountForTeam(enumTeamMission.GuardianAttack, enumCardColor.COLORLESS, deeds.Towers);
        foreach ((int card, int count) in deeds.Cards)
        {
            QuestCommands.Count(account, QUEST_GOAL.CardsPlayed, (int)ColorOf(card), count);
            if (DB.Instance.FindCardProperty(card) is { } row)
            {
                QuestCommands.Count(account, QUEST_GOAL.KindsPlayed, 1 << (int)row.CARD_TYPE, count);
                QuestCommands.Count(account, QUEST_GOAL.CostsPlayed, 1 << row.COST, count);
            }
            CountForTeam(enumTeamMission.CardSummon, ColorOf(card), count);
        }
        foreach (int price in deeds.FreePrices)
            QuestCommands.Count(account, QUEST_GOAL.CostsPlayed, 1 << price, 1);

        void CountForTeam(enumTeamMission what, enumCardColor color, int times)
        {
            if (team != null)
                TeamMissions.Count(accounts, team, account.user.uid, what, color, times, now);
        }
    }

    /// <summary>Adds points for the season's pass, up to a daily limit. Events can raise the points and the limit.</summary>
    private static void AddPassPoints(Account account, int points, long now)
    {
        LumenPass pass = account.pass;
        if (pass.dailyPassPointTimestamp < PassCommands.DayStart(now))
            pass.dailyPassPoint = pass.dailyEventPassPoint = 0;
        points = points * (100 + Feasts.ValueOf(Feasts.BattleSparks, now)) / 100;
        int added = Math.Clamp(ServerTables.Rewards.Config.pass_get_daily_point_limit - pass.dailyPassPoint, 0, points);
        int more = Math.Clamp(Feasts.ValueOf(Feasts.MoreSparks, now) - pass.dailyEventPassPoint, 0, points - added);
        pass.dailyPassPoint += added;
        pass.dailyEventPassPoint += more;
        pass.dailyPassPointTimestamp = now;
        account.ItemOf(Prize.PassPoints).count += added + more;
    }
}
