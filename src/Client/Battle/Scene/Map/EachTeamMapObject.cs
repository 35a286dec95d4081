namespace RuneClash.Battle;

/// <summary>Parts of a map's half that look towards the middle, whichever side it is.</summary>
public sealed class EachTeamMapObject : Component
{
    public Transform?[] PivotObjs = [];

    /// <summary>Both ways lead to the same place; effects tell them apart.</summary>
    public void ApplyTeam(enumTeam team)
    {
        if (team is not (enumTeam.Blue or enumTeam.Red))
            return;
        foreach (Transform? pivot in PivotObjs)
        {
            if (!pivot.IsAlive())
                continue;
            pivot.LocalEuler = new Vec3(0, team == enumTeam.Blue ? 0 : 180, 0);
            pivot.LocalScale = team == enumTeam.Blue ? new Vec3(-1, 1, -1) : Vec3.One;
        }
    }
}
