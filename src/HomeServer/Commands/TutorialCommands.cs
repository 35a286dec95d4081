using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Stores which tutorials and card trainings a player has completed, and gives the rewards.</summary>
[Commands]
public static class TutorialCommands
{
    /// <summary>
    /// Stores that a tutorial is done. Two requests have this command name, and each needs a reply of its own.
    /// <see cref="TutorialClearRequest"/> comes at the end of a battle, with the result in `playerCondition`.
    /// <see cref="TutorialSaveRequest"/> has no such member, so the value is 0 here.
    /// </summary>
    public static Response Save(Call call, TutorialClearRequest request)
    {
        Account account = call.Account;
        if (DB.Instance.FindTutorialProperty(request.id) == null)
            throw new Refusal(Result.NEED_REFRESH);
        Bag bag = new(call);
        List<Goods> won = [];
        Clear(account, bag, won, request.id, request.isSkip);
        account.user.tutorials = [.. account.tutorials];
        RewardResponse reply = bag.Tell<RewardResponse>(
            request.playerCondition > 0
                ? new TutorialClearResponse { pvp = account.pvp, lumenPass = account.pass }
                : new TutorialSaveResponse()
        );
        reply.goodsList = [.. won];
        return reply;
    }

    /// <summary>Gives the reward for a step of a card training. Each player gets it only once.</summary>
    public static Response EndTraining(Call call, TrainingSaveRequest request)
    {
        Account account = call.Account;
        TrainingData row = DB.Instance.FindCardTrainingData(request.cardBaseId, request.step) ?? throw new Refusal(Result.NEED_REFRESH);
        Bag bag = new(call);
        Goods? won = null;
        if (call.HasSolved && !account.training.Exists(done => done.cardBaseId == request.cardBaseId && done.step == request.step))
        {
            account.training.Add(
                new CardTraining
                {
                    cardBaseId = request.cardBaseId,
                    step = request.step,
                    isReward = true,
                }
            );
            won = bag.Add(row.REWARD_TYPE, row.REWARD_VALUE, row.REWARD_COUNT);
        }
        return bag.Tell(new TrainingSaveResponse { cardTraining = [.. account.training] }, won);
    }

    /// <summary>Replays the player's commands to find out whether they really lead to the victory that the client reports.</summary>
    internal static bool IsSolved(TrainingSaveRequest request) =>
        request is { playerCondition: (int)PLAYERCONDITION.PLAYERCONDITION_WON, commands: { } commands }
        && DB.Instance.FindCardTrainingData(request.cardBaseId, request.step) is { } row
        && DB.Instance.FindCardTrainingConfigData(row.STAGE_ID) is { } board
        && Referee.IsSolved(board, commands);

    /// <summary>
    /// Marks a tutorial as done and gives its reward. If the player has skipped it, does the same for the tutorials that are skipped with
    /// it. Their `SKIP_ORDER` is its id.
    /// </summary>
    private static void Clear(Account account, Bag bag, List<Goods> won, int id, bool isSkip)
    {
        if (account.tutorials.Exists(done => done.id == id))
            return;
        account.tutorials.Add(new Tutorial { id = id, isSkip = isSkip });
        won.AddRange(
            ServerTables.Rewards.TutorialPrizes[id].Select(prize => bag.Add(prize.REWARD_TYPE, prize.REWARD_VALUE, prize.REWARD_COUNT))
        );
        if (!isSkip)
            return;
        foreach (TutorialProperty before in DB.Instance.GetTutorialPropList_SortIndex().Where(row => row.SKIP_ORDER == id))
            Clear(account, bag, won, before.ID, true);
    }
}
