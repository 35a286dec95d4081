using K.HTTP;
using K.Utils;

namespace RuneClash.Accounts;

/// <summary>
/// Mastery grades of the player's Heralds. Also keeps the Herald of the last ranked battle as he was before it, until the lobby has shown
/// the change.
/// </summary>
public sealed class HrMasteryManager
{
    private const string UserKey = "hr_mastery/user_id";
    private const string CardKey = "hr_mastery/card_id";
    private const string PointKey = "hr_mastery/point";

    private Card? prev;

    /// <returns>The highest grade that the points reach.</returns>
    public static HRMasteryProperty? GetCurGradeData(int point)
    {
        HRMasteryProperty? best = null;
        foreach (HRMasteryProperty row in DB_OutGame.Instance.HRMasteryTable.Values)
        {
            if (row.EXP <= point && row.EXP >= (best?.EXP ?? int.MinValue))
                best = row;
        }
        return best;
    }

    public static int GetCurrentGrade(int point) => GetCurGradeData(point)?.GRADE ?? 0;

    public static HRMasteryProperty? GetNextGradeData(int point) =>
        GetCurGradeData(point) is { } row
            ? DB_OutGame.Instance.HRMasteryTable.Values.FirstOrDefault(next => next.GRADE == row.GRADE + 1)
            : null;

    public static Card? GetCurHr() => MainSystem.userData.GetCurrentDeck() is { } deck ? MainSystem.userData.GetCard(deck.hrId) : null;

    public Card? GetPrevHr()
    {
        if (
            prev == null
            && GetCurHr() is { } current
            && Prefs.GetLong(UserKey, 0) == MainSystem.userId
            && Prefs.GetInt(CardKey, 0) == current.cardBaseId
        )
            prev = new Card
            {
                cardBaseId = current.cardBaseId,
                level = current.level,
                skinId = current.skinId,
                masteryPoint = Prefs.GetInt(PointKey, 0),
            };
        return prev;
    }

    /// <param name="card">
    /// Also stored on this computer, so that the lobby can show the change even after a restart of the game. null only clears the value in
    /// memory.
    /// </param>
    public void SetPrevHr(Card? card)
    {
        prev = card;
        if (card == null)
            return;
        Prefs.SetLong(UserKey, MainSystem.userId);
        Prefs.SetInt(CardKey, card.cardBaseId);
        Prefs.SetInt(PointKey, card.masteryPoint);
    }

    public int GetHrGainMasteryPoint() =>
        GetPrevHr() is { } before && GetCurHr() is { } now && before.cardBaseId == now.cardBaseId
            ? now.masteryPoint - before.masteryPoint
            : 0;
}
