using K.HTTP;

namespace RuneClash.HomeServer;

[Commands]
public static class TutorialCommands
{
    /// <summary>Two kinds of requests go by one name: at the end of a battle it says how it went.</summary>
    public static Response Save(Call call, TutorialClearRequest request)
    {
        Account account = call.Account;
        if (DB.Instance.FindTutorialProperty(request.id) == null)
            throw new Refusal(Result.NEED_REFRESH);
        Clear(account, request.id, request.isSkip);
        account.user.tutorials = [.. account.tutorials];
        if (request.playerCondition > 0)
            return new TutorialClearResponse { user = account.user, pvp = account.pvp, lumenPass = account.pass };
        return new TutorialSaveResponse { user = account.user };
    }

    /// <summary>Trainings of single cards are rewarded once for each step.</summary>
    public static Response EndTraining(Call call, TrainingSaveRequest request)
    {
        Account account = call.Account;
        if (DB.Instance.FindCardTrainingData(request.cardBaseId, request.step) == null)
            throw new Refusal(Result.NEED_REFRESH);
        if (request.playerCondition == (int)PLAYERCONDITION.PLAYERCONDITION_WON && !account.training.Exists(done => done.cardBaseId == request.cardBaseId && done.step == request.step))
            account.training.Add(new CardTraining { cardBaseId = request.cardBaseId, step = request.step, isReward = true });
        return new TrainingSaveResponse { cardTraining = [.. account.training] };
    }

    /// <summary>A skip names the last tutorial of a chain; those that lead to it are done as well.</summary>
    private static void Clear(Account account, int id, bool isSkip)
    {
        if (account.tutorials.Exists(done => done.id == id))
            return;
        account.tutorials.Add(new Tutorial { id = id, isSkip = isSkip });
        if (!isSkip)
            return;
        foreach (TutorialProperty before in DB.Instance.GetTutorialPropList_SortIndex().Where(row => row.SKIP_ORDER == id))
            Clear(account, before.ID, true);
    }
}
