using K.HTTP;
using K.NetworkPackets;
using AIInfo = K.MatchPackets.AIInfo;

namespace RuneClash.Battle;

/// <summary>
/// Starts battles against an AI player: practice, and the trial battles of the arena. In other online battles the home server presents an
/// AI player as a normal opponent, and <see cref="PlayMultiWithAI"/> isn't called. The player is always blue, the AI red.
/// </summary>
public sealed class TrainingAI
{
    private const int Seeds = 100;
    private const float ToastSeconds = 2;

    /// <summary>Opens the lobby window from which the battle was started. null = the main window.</summary>
    public Action? Back { get; set; }

    /// <summary>Practice against a Herald that the player has chosen.</summary>
    public void PlayTraining(int userRank, int selectedHrId, enumDifficulty selectedDiff, Action? back = null) =>
        PlayTraining(DB.Instance.GetTrainingInfo(userRank, selectedHrId, selectedDiff), back);

    public void PlayTraining(List<int> hrIds, int aiGroupId) => PlayTraining(DB.Instance.GetTrainingInfo(hrIds, aiGroupId));

    public void PlayTraining(AI_INFO_TRAINING? aiInfo, Action? back = null)
    {
        Back = back;
        if (aiInfo == null)
            MainSystem.ShowTopToast(StringTable.Get("TXT_SELECT_AI"), false, ToastSeconds);
        else
            PlayWithAIInfo(aiInfo, enumPlayMode.Training);
    }

    /// <summary>Practice against an AI player from the group that the server has chosen for beginners.</summary>
    public void PlayEasyTraining(int aiGroupId, Action? back = null) => PlayTraining(DB.Instance.GetTrainingInfo(aiGroupId), back);

    public void PlayWithAIInfo(AI_INFO_TRAINING row, enumPlayMode mode)
    {
        if (MainSystem.IsBattleComing)
            return;
        WatchedBattle.Forget();
        SetUp(row, mode, AiBattle.OwnPlayer(), K.Utils.Random.RandomRange(0, Seeds));
        BaseInGameEndUI.Again = () => Again(row, mode);
        NetworkClientForGame.EnterBattle(GAME_TYPE.pvp);
    }

    /// <summary>Starts the next battle between the same players in the same scene.</summary>
    private static void Again(AI_INFO_TRAINING row, enumPlayMode mode)
    {
        if (SceneGame.Instance is not { } scene)
            return;
        scene.OnClear(false);
        SetUp(row, mode, AiBattle.OwnPlayer(), K.Utils.Random.RandomRange(0, Seeds));
        scene.OnReStart(false);
    }

    /// <summary>Starts an online battle against the AI player that the server has chosen. All commands go through the server.</summary>
    /// <param name="resumeData">The commands of the battle so far, when the player returns to it.</param>
    public void PlayMultiWithAI(int myModeElo, int aiRanking, int aiModeElo, GamePacket[]? resumeData, AIInfo? aiInfo) =>
        PlayMatched(
            aiInfo,
            aiInfo?.name ?? "",
            enumPlayMode.MultiWithAI,
            GAME_TYPE.pvp,
            OwnPlayer(MainSystem.userData.GetCurrentDeck(true)),
            aiRanking,
            resumeData
        );

    /// <inheritdoc cref="PlayMultiWithAI"/>
    public void PlayMultiWithAiWithArenaSealedTrial(
        int myModeElo,
        int aiRanking,
        int aiModeElo,
        GamePacket[]? resumeData,
        PlayerList.Player? minePlayer,
        AIInfo? aiInfo
    )
    {
        string name = DB.Instance.FindCardProperty(aiInfo?.deck?.hrId ?? 0)?.GetCARD_NAME() ?? aiInfo?.name ?? "";
        PlayMatched(
            aiInfo,
            name,
            enumPlayMode.ArenaSealedTrial,
            GAME_TYPE.Arena_sealed_trial,
            minePlayer ?? OwnPlayer(MainSystem.userData.GetModeDeck((int)GAME_TYPE.Arena_sealed_trial)),
            aiRanking,
            resumeData
        );
    }

    private static void PlayMatched(
        AIInfo? ai,
        string name,
        enumPlayMode mode,
        GAME_TYPE gameType,
        PlayerList.Player? own,
        int aiRanking,
        GamePacket[]? resumeData
    )
    {
        if (ai?.deck.ConvertDeckWithLevelSkin() is not { } deck)
        {
            Debug.LogError("[E] TrainingAi : the server sent no deck for the AI player");
            return;
        }
        WatchedBattle.Forget();
        MainSystem.GameMain.UserAiPlayerInfoMgr_.SetAISetting(
            ai.judgeBT,
            (enumDifficulty)ai.difficulty,
            (enumAIType)ai.aiType,
            ai.useServerAI
        );
        // The server chooses the rule in the same way, in `MatchMaker.RuleOf`.
        enumGameMode rule = DB.Instance.FindModeConfigProperty((int)gameType)?.GAME_RULE ?? DB.Instance.ConfigData.GAME_MODE;
        InitializeGameMain(
            own,
            rule,
            mode,
            ai.randomseed,
            resumeData,
            ai.uid,
            name,
            deck,
            ai.rank,
            ai.iconId,
            ai.teamName,
            ai.point,
            aiRanking,
            gameType
        );
        NetworkClientForGame.EnterBattle(gameType);
    }

    private static PlayerList.Player? OwnPlayer(K.HTTP.Deck? deck)
    {
        UserData user = MainSystem.userData;
        if (deck == null)
            return null;
        PlayerList.Player own = GameUserManager.CreateDummyUser(
            MainSystem.GameMain.UserManager_,
            user.userId,
            enumTeam.Blue,
            user.nick,
            _rank: user.rankID,
            _rankReal: user.rankID,
            user.PlayerIconId,
            user.PlayerTeamName,
            user.matchPoint,
            user.TopRankPoint,
            // a place among the best would hide the player's title on the versus screen
            _ranking: 0
        );
        own.SetAiDeck(deck, user);
        return own;
    }

    /// <summary>
    /// Icon of the AI player: the portrait of its Herald. If there is none, or the player uses it himself, the portrait of one of the AI
    /// player's cards. 0 when there is none of these either.
    /// </summary>
    private static int IconOf(AI_INFO_TRAINING row, int playerIcon)
    {
        IEnumerable<int> cards = row.GetDeckSlot().OfType<DeckSlot>().Select(static slot => slot.cardBaseId);
        return cards.Prepend(row.HR_ID).Select(PortraitOf).FirstOrDefault(icon => icon != 0 && icon != playerIcon);
    }

    /// <returns>0 when no icon shows this card.</returns>
    private static int PortraitOf(int cardId) =>
        DB_OutGame.Instance.PlayerIconTable.Values.FirstOrDefault(icon => icon.IMAGE == $"face_{cardId}")?.GetKey() ?? 0;

    /// <summary>Sets up the match without opening its scene.</summary>
    public static void SetUp(AI_INFO_TRAINING row, enumPlayMode mode, PlayerList.Player player, int seed)
    {
        MainSystem.GameMain.UserAiPlayerInfoMgr_.SetAISetting(row.JUDGE_BT, row.DIFFICULTY, row.AI_TYPE, false);
        string nick = DB.Instance.FindCardProperty(row.HR_ID)?.GetCARD_NAME() ?? "Traning";
        // The rank decides how strong the towers are. Those of the AI player are at least as strong as the player's.
        int rank = Math.Max(row.Ai_Rank(), player.rank);
        InitializeGameMain(
            player,
            DB.Instance.ConfigData.GAME_MODE,
            mode,
            seed,
            resumeData: null,
            AI_INFO_TRAINING.GetUID(),
            nick,
            DeckOf(row, player.deck),
            rank,
            IconOf(row, player.iconId),
            aiGuildName: "",
            aiPoint: 0,
            aiRanking: 0,
            GAME_TYPE.pvp
        );
    }

    public static void InitializeGameMain(
        PlayerList.Player? minePlayerData,
        enumGameMode gameMode,
        enumPlayMode mode,
        int randomseed,
        GamePacket[]? resumeData,
        long aiUID,
        string aiNick,
        AiDeck? aiDeck,
        int aiRank,
        int aiIconId,
        string aiGuildName,
        int aiPoint,
        int aiRanking,
        GAME_TYPE gameType
    )
    {
        if (minePlayerData == null)
        {
            Debug.LogError("[E] TrainingAi.InitializeGameMain : minePlayerData is null");
            return;
        }
        GameMain match = MainSystem.GameMain;
        minePlayerData.team = (int)enumTeam.Blue;
        PlayerList.Player ai = GameUserManager.CreateDummyUser(
            match.UserManager_,
            aiUID,
            enumTeam.Red,
            aiNick,
            _rank: aiRank,
            _rankReal: aiRank,
            aiIconId,
            aiGuildName,
            _point: aiPoint,
            _topPoint: aiPoint,
            aiRanking
        );
        ai.SetAiDeck(aiDeck!);
        MainSystem.SetGameMode(gameMode);
        match.InitializeGameMain(
            GameMain.Platform.Client,
            mode,
            randomseed,
            [minePlayerData, ai],
            resumeData,
            minePlayerData.uid,
            gameType
        );
    }

    /// <summary>The AI player's deck from the tables. Its cards have at least the average level of the player's cards.</summary>
    public static AiDeck DeckOf(AI_INFO_TRAINING row, CardDeck? player)
    {
        CardDeck deck = AiDuel.DeckOf(row, player);
        return new AiDeck
        {
            hrId = row.HR_ID,
            hrLevel = deck.hr!.level,
            hrSkinId = row.HR_SKIN_ID,
            mapColor = row.MAP_COLOR,
            slots = [.. deck.cards!.Select(static card => new DeckSlot { cardBaseId = card.cardBaseId, level = card.level })],
        };
    }
}
