using System;
using System.Collections.Generic;
using System.Linq;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Economy;

namespace RuneClash.HomeServer;

/// <summary>What a battle changes for those who played it, whether they are still there or not.</summary>
public static class BattleResults
{
    private const int Towers = 3;

    public static void Apply(AccountStore accounts, BattleRoom room, long now)
    {
        if (room.IsFriendly || room.Winner is not { } winner)
            return;
        foreach (Seat seat in room.Seats)
        {
            if (accounts.Find(seat.Player.uid) is not { } account)
                continue;
            accounts.Touch(account);
            TimeGoesBy.Update(account, now);
            QuestCommands.Count(account, QUEST_GOAL.Battles, 0, 1);
            if ((int)winner == seat.Player.team)
            {
                QuestCommands.Count(account, QUEST_GOAL.Wins, 0, 1);
                Help(enumTeamMission.BattleWin, ColorOf(seat.Player.deck?.hr?.cardBaseId ?? 0), 1);
            }
            Help(enumTeamMission.GuardianAttack, 0, Math.Clamp(seat.Report?.my?.destroyTowerCount ?? 0, 0, Towers));
            foreach ((enumCardColor color, int count) in CardsPlayed(room, seat))
            {
                QuestCommands.Count(account, QUEST_GOAL.CardsPlayed, (int)color, count);
                Help(enumTeamMission.CardSummon, color, count);
            }
            Apply(account, seat.Player, winner == enumTeam.Neutral ? 0 : (int)winner == seat.Player.team ? 1 : -1, now);

            void Help(enumTeamMission what, enumCardColor color, int times)
            {
                if (account.teamId != 0 && accounts.Teams.Find(account.teamId) is { } team)
                    TeamMissions.Count(accounts, team, account.user.uid, what, color, times, now);
            }
        }
    }

    private static enumCardColor ColorOf(int card) => DB.Instance.FindCardProperty(card)?.CARD_COLOR ?? enumCardColor.COLORLESS;

    /// <summary>The client says which cards; how many there can have been, the room knows.</summary>
    private static IEnumerable<(enumCardColor Color, int Count)> CardsPlayed(BattleRoom room, Seat seat)
    {
        int left = room.Log.Count(packet => packet.userid == seat.Player.uid);
        foreach (CardUseCount used in seat.Report?.my?.cardUseCount ?? [])
        {
            int count = Math.Clamp(used.count, 0, left);
            left -= count;
            yield return (ColorOf(used.cardBaseId), count);
        }
    }

    /// <param name="outcome">1 won, 0 draw, -1 lost.</param>
    private static void Apply(Account account, PlayerList.Player player, int outcome, long now)
    {
        PvpInfo pvp = account.pvp;
        account.playCount++;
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
            pvp.seasonPoint = Math.Max(0, pvp.seasonPoint + (outcome > 0 ? reward.WIN_POINT : outcome < 0 ? reward.LOSE_POINT : 0));
            AddPassPoints(account, outcome > 0 ? reward.WIN_PASS_POINT : reward.LOSE_PASS_POINT, now);
            if (account.cards.Find(card => card.cardBaseId == player.deck?.hr?.cardBaseId) is { } herald)
            {
                herald.masteryPoint += outcome > 0 ? reward.WIN_MASTERY : reward.LOSE_MASTERY;
                herald.winCount += outcome > 0 ? 1 : 0;
            }
        }
        foreach (K.NetworkPackets.Card played in player.deck?.cards ?? [])
        {
            if (outcome > 0 && account.cards.Find(card => card.cardBaseId == played.cardBaseId) is { } card)
                card.winCount++;
        }
        Ranks.Place(pvp);
    }

    /// <summary>Battles bring only so many a day.</summary>
    private static void AddPassPoints(Account account, int points, long now)
    {
        LumenPass pass = account.pass;
        if (pass.dailyPassPointTimestamp < PassCommands.DayStart(now))
            pass.dailyPassPoint = 0;
        int added = Math.Clamp(ServerTables.Rewards.Config.pass_get_daily_point_limit - pass.dailyPassPoint, 0, points);
        pass.dailyPassPoint += added;
        pass.dailyPassPointTimestamp = now;
        account.ItemOf(Prize.PassPoints).count += added;
    }
}
