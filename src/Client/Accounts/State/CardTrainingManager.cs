/*
 * Records rewarded trainings by card and step: a full list replaces the record, later lists merge
 * into it, and lookups only read it.
 */
using K.HTTP;
using K.Template;

namespace RuneClash.Accounts;

/// <summary>The trainings that the player has completed, by card.</summary>
public sealed class CardTrainingManager : Singleton<CardTrainingManager>
{
    /// <summary>
    /// Keyed by `cardBaseId`; each list holds at most one entry per step.
    /// </summary>
    private readonly Dictionary<int, List<CardTraining>> clearInfo = [];

    /// <summary>Replaces all entries, because another account may have signed in. null changes nothing.</summary>
    public void SetTrainingClearInfo(CardTraining[]? data)
    {
        if (data == null)
            return;
        clearInfo.Clear();
        AddTrainingClearInfo(data);
    }

    public void AddTrainingClearInfo(CardTraining[]? datas)
    {
        // The pattern also drops null elements, so the loop body can read `data` freely.
        foreach (CardTraining data in (datas ?? []).Where(static data => data is { isReward: true }))
        {
            if (!clearInfo.TryGetValue(data.cardBaseId, out List<CardTraining>? done))
            {
                done = [];
                clearInfo.Add(data.cardBaseId, done);
            }
            // A repeated step keeps the entry stored first.
            if (!done.Exists(own => own.step == data.step))
                done.Add(data);
        }
    }

    public bool GetTrainingClear(int cardId, int step) =>
        clearInfo.TryGetValue(cardId, out List<CardTraining>? done) && done.Exists(own => own.step == step);
}
