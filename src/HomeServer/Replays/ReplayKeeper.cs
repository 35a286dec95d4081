using K.HTTP;
using GAME_TYPE = K.NetworkPackets.GAME_TYPE;

namespace RuneClash.HomeServer;

/// <summary>
/// Describes a replay without its commands. Each battle is stored once, but each of its human players has a title of his own.
/// </summary>
public sealed class ReplayTitle
{
    public ReplayHeader header = new();

    /// <summary>User ids of the players who like it.</summary>
    public List<long> likes = [];
}

/// <summary>Keeps battles for a few days, so that players can watch them again and share them.</summary>
public static class ReplayKeeper
{
    public const int DaysKept = 3;

    private const int MostOfOnePlayer = 20;

    /// <summary>The serial number of a replay is the battle's id multiplied by this number, plus the player's seat.</summary>
    private const int SeatsAtMost = 10;

    public static void Keep(AccountStore accounts, BattleRoom room, Func<long, string> versionOf, long now)
    {
        if (room.Winner is not { } winner)
            return;
        BattleSetup setup = room.Setup;
        accounts.Replays.Add(
            room.GameId,
            new ReplayDownload
            {
                randomseed = setup.RandomSeed,
                gameRule = setup.Rule,
                modeId = (int)setup.Mode,
                players = setup.Players,
                inputQueue = [.. room.Log],
                emoticonQueue = [.. room.Emoticons],
                draftQueue = room.Draft == null ? null : [.. room.Draft.Steps.Select(ToHttp)],
            }
        );
        for (int i = 0; i < setup.Seats.Length; i++)
        {
            Seat seat = setup.Seats[i];
            if (seat.IsComputer || accounts.Change(seat.Player.uid) is not { } account)
                continue;
            long sn = (room.GameId * SeatsAtMost) + i;
            accounts.ReplayTitles.Add(
                sn,
                new ReplayTitle
                {
                    header = new ReplayHeader
                    {
                        sn = sn,
                        gameId = room.GameId,
                        owner = seat.Player.uid,
                        modeId = (int)setup.Mode,
                        playLengthMs = room.Length,
                        players = setup.Players,
                        gameResult = (int)ResultFor(seat, winner),
                        createTimestamp = (int)now,
                        version = new ReplayVersion { logicVer = K.Logic.Version.GetVersion(), resRev = versionOf(seat.Player.uid) },
                        friendly = setup.IsFriendly ? 1 : 0,
                    },
                }
            );
            // remove expired replays; that of an arena's trial is kept only until the player's next battle
            account.replays.RemoveAll(old =>
                accounts.ReplayTitles.Find(old) is null or { header.modeId: (int)GAME_TYPE.Arena_sealed_trial }
            );
            account.replays.Add(sn);
            // a trial's replay is removed soon, so no older replay is removed for it
            if (account.replays.Count > MostOfOnePlayer && setup.Mode != GAME_TYPE.Arena_sealed_trial)
                account.replays.RemoveAt(0);
        }
        // These guests are spectators of the battle. They can open the replay, too.
        foreach (long guest in room.Guests)
            accounts.Change(guest)?.watched = (room.GameId * SeatsAtMost) + Array.FindIndex(setup.Seats, static seat => !seat.IsComputer);
        Forget(accounts, now);
    }

    private static PLAYERCONDITION ResultFor(Seat seat, enumTeam winner) =>
        seat.OutcomeFor(winner) switch
        {
            > 0 => PLAYERCONDITION.PLAYERCONDITION_WON,
            0 => PLAYERCONDITION.PLAYERCONDITION_DRAW,
            _ => PLAYERCONDITION.PLAYERCONDITION_LOST,
        };

    public static IEnumerable<ReplayTitle> TitlesOf(AccountStore accounts, long gameId) =>
        Enumerable.Range(0, SeatsAtMost).Select(seat => accounts.ReplayTitles.Find((gameId * SeatsAtMost) + seat)).OfType<ReplayTitle>();

    public static IEnumerable<ReplayHeader> Of(AccountStore accounts, Account account) =>
        account.replays.Select(accounts.ReplayTitles.Find).OfType<ReplayTitle>().Select(static title => title.header);

    /// <summary>Removes expired replays. Serial numbers increase with time, so the oldest come first.</summary>
    private static void Forget(AccountStore accounts, long now)
    {
        foreach (long sn in accounts.ReplayTitles.Ids.ToArray())
        {
            if (accounts.ReplayTitles.Find(sn) is { } title && now - title.header.createTimestamp < DaysKept * Days.Seconds)
                break;
            accounts.ReplayTitles.Remove(sn);
            accounts.Replays.Remove(sn / SeatsAtMost);
        }
    }

    private static ReplayDraftQueue ToHttp(K.NetworkPackets.ReplayDraftQueue step) =>
        new()
        {
            uid = step.uid,
            eventTimeMs = step.eventTimeMs,
            endTimeMs = step.endTimeMs,
            _cmdno = step._cmdno,
            hrList = step.hrList,
            hrId = step.hrId,
            choiceList = step.choiceList,
            cardList = step.cardList,
            index = step.index,
            mapList = step.mapList,
            mapId = step.mapId,
        };
}
