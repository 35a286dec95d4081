/*
 * Saves recorded battles as files, reads them back and plays them, and checks that damaged or
 * altered files are refused with the right message. Recorded supplies a header and a record that
 * fit together, ReplayFile.Write turns them into a file, and the two Complaint methods return the
 * message for a file that must be refused. The folder in ReplayFile is static, so each test points
 * it to its own temporary folder before it writes. The other tests play a file to its end or leave
 * it, and check where the player arrives.
 */
using System.IO;
using Gantry;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Battle;
using RuneClash.Net;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>Battles that are saved as files and watched on another computer.</summary>
public sealed class ReplayFileTests : ServerTest
{
    /// <summary>
    /// xUnit creates a new object for each test, so each has a folder of its own. Dispose deletes
    /// it.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("replays-").FullName;

    [Fact]
    public void A_battle_is_watched_from_a_file_and_nothing_that_is_wrong_with_one_does_harm()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        ReplayFile.Folder = folder;
        (ReplayHeader header, ReplayDownload record) = Recorded();
        string whole = Path.Combine(folder, ReplayFile.Write(header, record)!);
        string text = File.ReadAllText(whole);

        Assert.Equal(record.inputQueue!.Length, ReplayFile.Read(whole, out _)!.replay!.inputQueue!.Length);
        // Two players who give up quickly can meet twice in a short time. Each battle needs its own file.
        header.createTimestamp++;
        // Only the timestamp differs by one, and that must be enough for another file name.
        Assert.NotEqual(Path.GetFileName(whole), ReplayFile.Write(header, record));
        // Loses its last 200 characters.
        Assert.Equal("REPLAY_FILE_BROKEN", Complaint("cut off", text[..^200]));
        // The text stays well-formed and keeps its length, so only the checksum can give the
        // change away. The recorded seed must begin with 3, or nothing is replaced and the file is
        // read without complaint.
        Assert.Equal(
            "REPLAY_FILE_BROKEN",
            Complaint("changed by hand", text.Replace("\"randomseed\":3", "\"randomseed\":4", StringComparison.Ordinal))
        );
        Assert.Equal("REPLAY_FILE_BROKEN", Complaint("something else", "Dear diary,\n{}"));
        Assert.Equal("REPLAY_FILE_BROKEN", Complaint("empty", ""));
        // A missing file must give a message too, not an exception.
        ReplayFile.Read(Path.Combine(folder, "missing"), out string missing);
        Assert.Equal("REPLAY_FILE_BROKEN", missing);

        // these files have a correct checksum, but wrong contents
        string logic = header.version!.logicVer;
        // A file from another version of the rules isn't broken, so it gets a message of its own.
        header.version.logicVer = "0.1";
        Assert.Equal("ERR_1163", Complaint(header, record));
        // Put back, or the version would be refused again and hide the wrong user in the next
        // check.
        header.version.logicVer = logic;
        record.inputQueue[3].userid = 77;
        Assert.Equal("REPLAY_FILE_BROKEN", Complaint(header, record));
        (header, record) = Recorded();
        record.players![1].deck!.cards[2].cardBaseId = 999_999;
        Assert.Equal("REPLAY_FILE_BROKEN", Complaint(header, record));
        (header, record) = Recorded();
        record.players![0].nick = "[ff0000]Boss";
        Assert.Equal("REPLAY_FILE_BROKEN", Complaint(header, record));

        (header, record) = Recorded();
        // Each step has one wrong value: a time, an offered Herald, a chosen Herald or a card. The
        // queue is replaced each time, so each mistake must be noticed by itself.
        foreach (
            K.HTTP.ReplayDraftQueue step in (K.HTTP.ReplayDraftQueue[])
                [new() { eventTimeMs = long.MaxValue }, new() { hrList = [-1] }, new() { hrId = 999_999 }, new() { cardList = [new()] }]
        )
        {
            record.draftQueue = [step];
            Assert.Equal("REPLAY_FILE_BROKEN", Complaint(header, record));
        }

        // The files written for the complaints can have the same name as this one, since Recorded
        // fills in the same header each time. So the good text is written again before it is
        // dropped on the game.
        File.WriteAllText(whole, text);
        SceneLobby.ShowReplayUI();
        Steps(30);
        Feed.Drop(whole);
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        Assert.True(MainSystem.GameMain.IsReplay);
    }

    /// <summary>The server deletes battles after three days, and never had those from other computers.</summary>
    [Fact]
    public void A_battle_from_a_file_can_be_watched_again_at_its_end()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        ReplayFile.Folder = folder;
        (ReplayHeader header, ReplayDownload record) = Recorded();
        // The server knows no battle with this number, so the second showing has to come from the
        // file.
        header.sn = header.gameId = 42;
        ReplayListScrollItem.PlayFile(Path.Combine(folder, ReplayFile.Write(header, record)!));
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        // Ends the battle at once instead of playing the record to its end.
        MainSystem.GameMain.UnitManager_.UnitList.First(static unit => unit.UnitProp.IsMainGuardian()).Status.SetHp(0);
        Until(static () => Engine.Find<BaseInGameEndUI>() is { IsProducing: false });

        Finger.Tap(Engine.Find<BaseInGameEndUI>()!.replayBtnObj!);
        // The finished battle can still count as being played, so the wait also requires that the
        // game isn't over.
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.GameMain.IsGameOver);

        Assert.True(MainSystem.GameMain.IsReplay);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
    }

    [Fact]
    public void A_battle_that_was_started_from_the_teams_page_leads_back_there()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        // The offer for a friendly match goes through the team's chat, so the chat must be
        // connected first.
        Until(static () => Player.PlayerTeam != null && TalkSystem.Instance.IsConnected());
        GUITeam.Open(UITeamMainStatus.Info);
        Until(static () => GUITeam.Shown != null);
        ReplayFile.Folder = folder;
        (ReplayHeader header, ReplayDownload record) = Recorded();
        string file = Path.Combine(folder, ReplayFile.Write(header, record)!);

        // the player's offer for a friendly match must be withdrawn
        GUITeam.Shown!.Team_Main!.m_FriendlyMatch!.OnClick_FriendlyMatchRequest();
        // Without this wait, the check for the withdrawal could pass before the offer had arrived
        // at all.
        Until(static () => TeamChatManager.Instance.GetMemberFriendlyMatchRequest(MainSystem.userId));
        WatchAndLeave(
            file,
            static () =>
            {
                Assert.False(MainSystem.NetClientForMatch_.IsConnected);
                Until(static () => !TeamChatManager.Instance.GetMemberFriendlyMatchRequest(MainSystem.userId));
            }
        );
        Assert.Equal(UITeamMainStatus.Chat, GUITeam.Shown!.Team_Main!.Status);

        // Pretend that the battle is a friendly match against a member of the team. The player then returns to the page for friendly
        // matches.
        WatchAndLeave(
            file,
            static () =>
            {
                // The battle must no longer count as a replay, must be marked as friendly, and its
                // opponent must be in the team. All this has to be set before the exit chooses a
                // page.
                Player.LastReplay = null;
                Player.gameRoom.isFriendlyMatch = true;
                Player.PlayerTeam!.members.Add(new TeamMember { uid = MainSystem.GameMain.UserManager_.TopUser!.UserId });
            }
        );
        Assert.Equal(UITeamMainStatus.FriendlyMatch, GUITeam.Shown!.Team_Main!.Status);
    }

    /// <summary>
    /// Runs the given action while the battle is being played, just before leaving it. Afterwards
    /// the team's page must be open without the main window of the lobby.
    /// </summary>
    private static void WatchAndLeave(string file, Action before)
    {
        ReplayListScrollItem.PlayFile(file);
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        before();
        SceneGame.Instance!.EndToExit();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging && GUITeam.Shown != null);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_MainUI>());
    }

    /// <summary>
    /// The base class ends the test's game first; the folder is deleted with its contents after
    /// that.
    /// </summary>
    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Builds new objects at each call, so a test gets rid of earlier damage by calling it again.
    /// Header and record share one array of players: a changed name or deck is changed in both, and
    /// they still agree. The versions are those of the running game, as others would be refused.
    /// </summary>
    private static (ReplayHeader Header, ReplayDownload Record) Recorded()
    {
        ReplayDownload record = PlaybackDemos.Record();
        return (
            new ReplayHeader
            {
                owner = record.players![0].uid,
                players = record.players,
                modeId = (int)GAME_TYPE.pvp,
                version = new ReplayVersion { logicVer = K.Logic.Version.GetVersion(), resRev = BundleManager.GetDataVersion() },
            },
            record
        );
    }

    /// <summary>
    /// Write computes the checksum for the altered contents, so the refusal must come from the
    /// check of the contents themselves.
    /// </summary>
    private static string Complaint(ReplayHeader header, ReplayDownload record)
    {
        string path = Path.Combine(ReplayFile.Folder, ReplayFile.Write(header, record)!);
        Assert.Null(ReplayFile.Read(path, out string complaint));
        return complaint;
    }

    /// <summary>
    /// Writes the text as it is, without ReplayFile.Write, so no checksum is adapted to it.
    /// </summary>
    private string Complaint(string name, string text)
    {
        string path = Path.Combine(folder, name);
        File.WriteAllText(path, text);
        Assert.Null(ReplayFile.Read(path, out string complaint));
        return complaint;
    }
}
