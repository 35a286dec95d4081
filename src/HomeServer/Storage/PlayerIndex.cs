using K.HTTP;
using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>An index for finding and ranking players. It has columns of its own, so that these queries don't read the accounts.</summary>
public sealed class PlayerIndex
{
    /// <summary>
    /// The column `place` tells the rows of one player apart. These values stand for his points in the current and in the last season. For
    /// older seasons the column contains the season's key, and for victories with a Herald his id.
    /// </summary>
    private const int Now = 0;
    private const int Before = 1;

    private readonly SqliteConnection file;

    public PlayerIndex(SqliteConnection file)
    {
        this.file = file;
        file.Run(
            """
            CREATE TABLE IF NOT EXISTS player_sign
                (id INTEGER PRIMARY KEY, pid TEXT NOT NULL UNIQUE, team INTEGER NOT NULL, points INTEGER NOT NULL);
            CREATE INDEX IF NOT EXISTS player_sign_team ON player_sign (team, points);
            CREATE TABLE IF NOT EXISTS standing
                (id INTEGER, place INTEGER, board INTEGER NOT NULL, points INTEGER NOT NULL, PRIMARY KEY (id, place)) WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS standing_board ON standing (board, points);
            """
        );
        if (file.Number("SELECT COUNT(*) FROM sqlite_master WHERE name = 'crowd'") == 0)
            CountCrowd();
        // the triggers leave rows for numbers of points that no player has any more
        file.Run("DELETE FROM crowd WHERE count = 0");
    }

    /// <returns>User id of the player; 0 when there is none.</returns>
    public long Find(string pid) => file.Number("SELECT id FROM player_sign WHERE pid = $pid", ("$pid", pid));

    /// <param name="board">Key of a season, or id of a Herald for the victories with him.</param>
    public int Count(int board) => (int)file.Number("SELECT SUM(count) FROM crowd WHERE board = $board", ("$board", board));

    /// <summary>null when the player is not in this ranking. Players with equal points share a place.</summary>
    public (int Place, int Points)? StandingOf(long uid, int board)
    {
        // the plus before `board` keeps SQLite from using the index of that column and reading the whole ranking
        using SqliteCommand query = file.MakeCommand(
            "SELECT 1 + COALESCE((SELECT SUM(count) FROM crowd WHERE board = $board AND points > own.points), 0), points FROM "
                + "standing own WHERE id = $id AND +board = $board",
            ("$board", board),
            ("$id", uid)
        );
        using SqliteDataReader row = query.ExecuteReader();
        return row.Read() ? (row.GetInt32(0), row.GetInt32(1)) : null;
    }

    /// <summary>The best first.</summary>
    public List<(long Uid, int Points)> Best(int board, int count)
    {
        List<(long Uid, int Points)> best = [];
        using SqliteCommand all = file.MakeCommand(
            "SELECT id, points FROM standing WHERE board = $board ORDER BY points DESC, id LIMIT $count",
            ("$board", board),
            ("$count", count)
        );
        using SqliteDataReader row = all.ExecuteReader();
        while (row.Read())
            best.Add((row.GetInt64(0), row.GetInt32(1)));
        return best;
    }

    /// <summary>
    /// Creates a table with the number of players who have the same points, and triggers that keep it up to date. With it, finding a
    /// player's place doesn't read a row for each better player.
    /// </summary>
    private void CountCrowd() =>
        file.Run(
            """
            BEGIN;
            CREATE TABLE crowd (board INTEGER, points INTEGER, count INTEGER NOT NULL, PRIMARY KEY (board, points)) WITHOUT ROWID;
            INSERT INTO crowd SELECT board, points, COUNT(*) FROM standing GROUP BY board, points;
            CREATE TRIGGER standing_come AFTER INSERT ON standing BEGIN
                INSERT INTO crowd VALUES (new.board, new.points, 1) ON CONFLICT (board, points) DO UPDATE SET count = count + 1;
            END;
            CREATE TRIGGER standing_go AFTER DELETE ON standing BEGIN
                UPDATE crowd SET count = count - 1 WHERE (board, points) = (old.board, old.points);
            END;
            CREATE TRIGGER standing_move AFTER UPDATE ON standing BEGIN
                UPDATE crowd SET count = count - 1 WHERE (board, points) = (old.board, old.points);
                INSERT INTO crowd VALUES (new.board, new.points, 1) ON CONFLICT (board, points) DO UPDATE SET count = count + 1;
            END;
            COMMIT;
            """
        );

    internal void Clear() => file.Run("DELETE FROM player_sign; DELETE FROM standing;");

    internal void Store(long uid, Account account)
    {
        // a player whose account was damaged gets a new one, which replaces the old one under his `pid`
        file.Run(
            "INSERT OR REPLACE INTO player_sign (id, pid, team, points) VALUES ($id, $pid, $team, $points)",
            ("$id", uid),
            ("$pid", account.pid),
            ("$team", account.teamId),
            ("$points", account.pvp.seasonPoint)
        );
        PvpInfo pvp = account.pvp;
        int least = ServerTables.Rewards.Config.ranking_regist_play_count;
        int season = pvp.seasonPlayCount >= least ? pvp.seasonKey : 0;
        int last = pvp.prevSeasonPlayCount >= least ? pvp.prevSeasonKey : 0;
        // The place, board and points of each row. Board 0 means that the player had too few battles in the season to be ranked.
        IEnumerable<int[]> places =
        [
            [Now, season, pvp.seasonPoint],
            [Before, last, pvp.prevSeasonPoint],
            // older seasons stay ranked, because a player who comes back after months gets a reward for his place there
            .. account
                .seasons.Where(past => past.key != pvp.seasonKey && past.key != pvp.prevSeasonKey && past.pvp.seasonPlayCount >= least)
                .Select(static past => new[] { past.key, past.key, past.pvp.seasonPoint }),
            .. account
                .cards.Where(static card => card.winCount > 0 && DeckCommands.IsHerald(card.cardBaseId))
                .Select(static card => new[] { card.cardBaseId, card.cardBaseId, card.winCount }),
        ];
        IEnumerable<string> rows = places.Select(static place => $"[{string.Join(',', place)}]");
        // If the computer's clock was wrong, an older season can become the current or last one again. Then its row as an older season is
        // deleted. `WHERE true` is there because SQLite would otherwise read `ON CONFLICT` as the condition of a join.
        file.Run(
            """
            DELETE FROM standing WHERE id = $id AND place IN ($season, $last);
            INSERT INTO standing (id, place, board, points)
            SELECT $id, value ->> 0, value ->> 1, value ->> 2 FROM json_each($places) WHERE true
            ON CONFLICT (id, place) DO UPDATE SET board = excluded.board, points = excluded.points
            WHERE (board, points) <> (excluded.board, excluded.points)
            """,
            ("$id", uid),
            ("$season", pvp.seasonKey),
            ("$last", pvp.prevSeasonKey),
            ("$places", $"[{string.Join(',', rows)}]")
        );
    }
}
