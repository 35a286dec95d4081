namespace RuneClash.Battle;

/// <summary>Turns parts of one half of the map by 180 degrees. At present no map uses this component.</summary>
public sealed class EachTeamMapObject : Component
{
    public Transform?[] PivotObjs = [];

    /// <summary>Blue parts get a negative scale, red ones a rotation. The result is the same.</summary>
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
