/*
 * Keeps the players of one battle in a table, sets up their decks and teams, and answers who plays
 * on which team and on which side of the screen. Initialize must come first, because adding
 * players and setting up teams both use gameMain_. SetUserList then empties the table, adds each
 * player and ends with SetupTeam, which fills bottomUser and topUser. After that, OnUpdate passes
 * each simulation step on to the users in ascending order of user id.
 */
using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>The players of a match. They are sorted by user id, so that all clients calculate the same battle.</summary>
public sealed class GameUserManager
{
    /// <summary><see cref="CreateDummyUser"/> gives ids from this number on to players that have none.</summary>
    private const int FirstDummyUserId = 1000;

    /// <summary>
    /// Null before Initialize and again after Release, which leaves the user table as it is.
    /// </summary>
    public GameMain gameMain_ = null!;
    /// <summary>
    /// The key is the uid, so an index into this table is a position in uid order and can shift
    /// when a user is added.
    /// </summary>
    public SortedList<long, GameUser> userTable = [];
    public GameUser? bottomUser;
    public GameUser? topUser;

    public delegate void CallbackUser(GameUser user);

    /// <summary>
    /// This class only stores the seed. The shuffle in SetupTeam draws from gameMain_.RandomTable_.
    /// </summary>
    public int RandomSeed { get; set; }

    public SortedList<long, GameUser> UserTable => userTable;
    public int UserCount => userTable.Count;
    public GameUser? BottomUser => bottomUser;
    public GameUser? TopUser => topUser;
    public GameUser? MyUser => bottomUser;
    public GameUser? EnemyUser => topUser;
    /// <summary>
    /// Falls back to Red while there is no bottom user, so Red alone does not prove that the sides
    /// have been decided.
    /// </summary>
    public enumTeam MyTeam => bottomUser?.Team ?? enumTeam.Red;
    public enumTeam BottomTeam => MyTeam;

    /// <summary>
    /// A uid of -1 is replaced by the user count plus 1000, for example 1001 when one user is in
    /// the table. The count rises only when a user is added, so add each dummy before creating the
    /// next one to keep their ids different.
    /// </summary>
    public static PlayerList.Player CreateDummyUser(
        GameUserManager _userManager,
        long _uid,
        enumTeam _team,
        string _nick,
        int _rank,
        int _rankReal,
        int _iconId,
        string _guildteam,
        int _point,
        int _topPoint,
        int _ranking
    ) =>
        new()
        {
            uid = _uid == -1 ? _userManager.UserCount + FirstDummyUserId : _uid,
            team = (int)_team,
            nick = string.IsNullOrEmpty(_nick) ? "DummyUser" : _nick,
            rank = _rank,
            rankReal = _rankReal,
            iconId = _iconId,
            guildteam = _guildteam,
            teamName = _guildteam,
            point = _point,
            topPoint = _topPoint,
            ranking = _ranking,
        };

    public void Initialize(GameMain gameMain) => gameMain_ = gameMain;

    public void Release() => gameMain_ = null!;

    public void SetUserList(PlayerList.Player[]? _playerList)
    {
        // Runs before the null check, so a null list leaves the table empty.
        ClearUser();
        if (_playerList == null)
            return;
        foreach (PlayerList.Player player in _playerList)
        {
            if (player != null)
                AddUser(player);
        }
        SetupTeam();
    }

    public void AddUser(PlayerList.Player data)
    {
        // A uid that is already known keeps its GameUser object, and SetPlayer replaces the data
        // and the deck in it. Sides and teams stay as they are until SetupTeam runs.
        if (!userTable.TryGetValue(data.uid, out GameUser? user))
        {
            user = new GameUser();
            userTable.Add(data.uid, user);
        }
        user.SetPlayer(data, gameMain_);
    }

    public void ClearUser()
    {
        // The sides must be cleared with the table, because SetupTeam falls back to the previous
        // bottomUser and could otherwise keep a player who is gone.
        bottomUser = null;
        topUser = null;
        userTable.Clear();
    }

    public void Reset()
    {
        // Restores the starting values of each user, but leaves teams and sides alone, unlike
        // SetupTeam.
        for (int i = 0; i < userTable.Count; i++)
            userTable.GetValueAtIndex(i).Reset();
    }

    public void OnUpdate(float deltaTime)
    {
        for (int i = 0; i < userTable.Count; i++)
            userTable.GetValueAtIndex(i).OnUpdate(deltaTime);
    }

    public void CallbackUserAll(CallbackUser callback)
    {
        for (int i = 0; i < userTable.Count; i++)
            callback(userTable.GetValueAtIndex(i));
    }

    public GameUser? FindUser(long userId) => userTable.GetValueOrDefault(userId);

    public GameUser? GetUserWithIndex(int _index) => _index >= 0 && _index < userTable.Count ? userTable.GetValueAtIndex(_index) : null;

    /// <summary>
    /// Looks only at the two sides, so it returns null until SetupTeam has chosen them, even if the
    /// table holds a user of that team.
    /// </summary>
    public GameUser? GetUserWithTeam(enumTeam _team)
    {
        if (topUser?.Team == _team)
            return topUser;
        return bottomUser?.Team == _team ? bottomUser : null;
    }

    /// <summary>
    /// Searches the table and not the sides, because SetupTeam calls it to find topUser. With
    /// several matches, the lowest uid wins.
    /// </summary>
    public GameUser? GetOtherTeamUser(enumTeam _team)
    {
        for (int i = 0; i < userTable.Count; i++)
        {
            GameUser user = userTable.GetValueAtIndex(i);
            if (user.Team != _team)
                return user;
        }
        return null;
    }

    /// <summary>
    /// Id 0 and unknown ids both give Neutral.
    /// </summary>
    public enumTeam FindTeam(long userId) => userId == 0 ? enumTeam.Neutral : FindUser(userId)?.Team ?? enumTeam.Neutral;

    public bool ValidTeamSetting()
    {
        int blue = 0;
        int red = 0;
        for (int i = 0; i < userTable.Count; i++)
        {
            switch (userTable.GetValueAtIndex(i).Team)
            {
                case enumTeam.Blue:
                    blue++;
                    break;
                case enumTeam.Red:
                    red++;
                    break;
            }
        }
        // One blue and one red player are valid, two against one or an empty table are not. Users
        // of other teams are not counted.
        return blue > 0 && blue == red;
    }

    /// <summary>
    /// Prepares the players for a battle: shuffles their decks, unless a tutorial forbids it, and decides which player is at the bottom of
    /// the screen. If the players' teams are not valid, it assigns new ones.
    /// </summary>
    public void SetupTeam()
    {
        // With fewer than two users, nobody is initialized or shuffled and the sides stay
        // unchanged, which means null after SetUserList.
        if (userTable.Count < 2)
            return;
        bool shuffle = !gameMain_.IsTutorial || gameMain_.TutorialConfig == null || gameMain_.TutorialConfig.RULE_SHUFFLE_DECK == 1;
        // Checked once before the loop, because SetTeam changes the teams that the check counts.
        bool validTeams = ValidTeamSetting();
        for (int i = 0; i < userTable.Count; i++)
        {
            GameUser user = userTable.GetValueAtIndex(i);
            // Needs the deck from SetPlayer, because the reset inside reads the Herald's royalty
            // from it. It also clears aiUser, so a mark as AI player must be set after this.
            user.Initialize(gameMain_);
            // Each shuffle draws one number from the shared random table. Going through the users
            // in uid order gives each client the same number for the same player.
            if (shuffle)
                user.Deck.ShuffleCard(gameMain_.RandomTable_.Random());
            else
                user.Deck.SetSlotUniqueId();
            // New teams alternate by position: the lowest uid becomes Red, the next one Blue.
            if (!validTeams)
                user.SetTeam(i % 2 == 0 ? enumTeam.Red : enumTeam.Blue);
        }

        // Prefers the user that gameMain_ names, then the current bottom user, then the one with
        // the lowest uid.
        bottomUser = FindUser(gameMain_.GetBottomUser()) ?? bottomUser ?? GetUserWithIndex(0);
        if (bottomUser == null)
            LogicMain.DebugLog_.LogErrorFormat("[E] Not found users..bottomUser. userCount= {0}", [UserCount]);
        // Must follow the choice of bottomUser, because MyTeam is read from it.
        topUser = GetOtherTeamUser(MyTeam);
        if (topUser == null)
            LogicMain.DebugLog_.LogErrorFormat("[E] Not found users..topUser. userCount= {0}", [UserCount]);
    }

    public List<long> GetNewUserIdList(PlayerList list)
    {
        List<long> ids = new();
        foreach (PlayerList.Player player in list.players ?? [])
        {
            if (!userTable.ContainsKey(player.uid))
                ids.Add(player.uid);
        }
        return ids;
    }

    public List<long> GetLeaveUserIdList(PlayerList list)
    {
        List<long> ids = new();
        for (int i = 0; i < userTable.Count; i++)
        {
            long id = userTable.GetKeyAtIndex(i);
            // If the list has no players, each user in the table counts as having left.
            if (System.Array.FindIndex(list.players ?? [], player => player.uid == id) < 0)
                ids.Add(id);
        }
        return ids;
    }

    public int GetGameTier() => GetGameTier(GetUserWithTeam(enumTeam.Blue), GetUserWithTeam(enumTeam.Red));

    /// <summary>
    /// The tier that decides the maps, the music and the loading screen of a battle. In a practice battle it is that of
    /// <paramref name="blueUser"/>, otherwise the one with the higher PLANE_TYPE, or that of <paramref name="redUser"/> if both are equal.
    /// 1 if a player or a tier is missing.
    /// </summary>
    public int GetGameTier(GameUser? blueUser, GameUser? redUser)
    {
        if (blueUser == null || redUser == null)
        {
            LogicMain.DebugLog_.LogError(blueUser == null ? "[E] GetGameTier. blueUser is null" : "[E] GetGameTier. redUser is null");
            return 1;
        }
        TierProperty? blue = DB.Instance.FindTierProperty(blueUser.Tier);
        TierProperty? red = DB.Instance.FindTierProperty(redUser.Tier);
        if (blue == null || red == null)
            return 1;
        // Compares PLANE_TYPE but returns the tier's ID. Outside practice, planes 3 and 2 for blue
        // and red give the blue tier, while 2 and 2 give the red one.
        return gameMain_.IsTraining || blue.PLANE_TYPE > red.PLANE_TYPE ? blue.ID : red.ID;
    }
}
