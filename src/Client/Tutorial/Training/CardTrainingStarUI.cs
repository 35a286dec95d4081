namespace RuneClash.Tutorial;

/// <summary>
/// Shows the goals of a card training, each with a star. The first star is for the victory. The other two turn dark as soon as their goals
/// are missed.
/// </summary>
public sealed class CardTrainingStarUI : Component
{
    public UISprite[] stars = [];

    public UILabel[] goals = [];

    private static readonly Color MissedStarColor = new(0.25f, 0.22f, 0.2f, 0.6f);
    private static readonly Color GoalColor = new(1, 0.945f, 0.81f);
    private static readonly Color MissedGoalColor = new(0.76f, 0.7f, 0.61f);

    /// <param name="text">Key of a text with one line for each star.</param>
    public void InitGoal(string text)
    {
        string[] lines = StringTable.Get(text).Split(@"\n");
        for (int i = 0; i < stars.Length; i++)
        {
            stars[i].Show(i < lines.Length);
            goals[i].Write(i < lines.Length ? WithoutNumber(lines[i]) : "");
            SetCurStarIdx(i, true);
        }
        Obj.Show(true);
    }

    /// <param name="isSuccess">false when the star is lost.</param>
    public void SetCurStarIdx(int index, bool isSuccess)
    {
        stars[index].color = isSuccess ? Color.White : MissedStarColor;
        goals[index].color = isSuccess ? GoalColor : MissedGoalColor;
    }

    /// <summary>Removes the beginning of a line like "Third star: …", because the line stands beside that star.</summary>
    private static string WithoutNumber(string line)
    {
        string goal = line[(line.IndexOfAny([':', '：']) + 1)..].TrimStart();
        return char.ToUpperInvariant(goal[0]) + goal[1..];
    }
}
