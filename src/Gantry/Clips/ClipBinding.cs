/*
 * Resolves the tracks of a clip once, in the constructor, to the objects at or below a root, then
 * samples them at whatever time the caller passes. Pose hands weighted positions, rotations and
 * scales to the PoseTargets that targetOf supplied, while Drive applies the remaining members
 * without a weight. No playing time is kept here, and pose tracks don't wrap: past their end they
 * hold the last pose.
 */
namespace Gantry;

/// <summary>Connects a clip with the objects that it moves.</summary>
internal sealed class ClipBinding
{
    private readonly List<(PoseTrack Track, PoseTarget Target)> poses = [];
    private readonly List<(KeyCurve[] Parts, string Side, PoseTarget Target)> curves = [];
    private readonly List<MemberDrive> drives = [];

    public ClipBinding(Clip clip, Transform root, Func<Transform, PoseTarget> targetOf)
    {
        // A pose track whose path finds no object is skipped without a message, unlike a member
        // track below.
        foreach (PoseTrack track in clip.Poses)
            if (Find(root, track.Path) is { } part)
                poses.Add((track, targetOf(part)));
        foreach (MemberTrack track in clip.Members)
        {
            // Caught per track, so that one with a DocError is logged and left out while the
            // others still play.
            try
            {
                Transform at = Find(root, track.Path) ?? throw new DocError($"nothing stands at \"{track.Path}\".");
                if (track.Target is "pos" or "rot" or "scale")
                    curves.Add((MemberDrive.Curves(track.Keys, typeof(Vec3)), track.Target, targetOf(at)));
                else
                    drives.Add(MemberDrive.Make(track, at.Obj));
            }
            catch (DocError error)
            {
                Log.Error($"{root.Obj.Path}, clip \"{clip.Name}\", track \"{track.Target}\": {error.Message}");
            }
        }
    }

    /// <summary>Adds the pose at that time to the objects' <see cref="PoseTarget"/>s.</summary>
    public void Pose(float time, float weight)
    {
        foreach ((PoseTrack track, PoseTarget target) in poses)
        {
            float place = time * track.Rate;
            // The three arrays may differ in length, so each is sampled by its own count. An empty
            // one adds nothing to the target.
            if (track.Position.Length > 0)
            {
                (int from, int to, float share) = Between(place, track.Position.Length);
                target.Move(Vec3.Lerp(track.Position[from], track.Position[to], share), weight);
            }
            if (track.Rotation.Length > 0)
            {
                (int from, int to, float share) = Between(place, track.Rotation.Length);
                target.Turn(Quat.Lerp(track.Rotation[from], track.Rotation[to], share), weight);
            }
            if (track.Scale.Length > 0)
            {
                (int from, int to, float share) = Between(place, track.Scale.Length);
                target.Size(Vec3.Lerp(track.Scale[from], track.Scale[to], share), weight);
            }
        }
        foreach ((KeyCurve[] parts, string side, PoseTarget target) in curves)
        {
            Vec3 value = new(parts[0].At(time), parts[1].At(time), parts[2].At(time));
            if (side == "pos")
                target.Move(value, weight);
            else if (side == "rot")
                target.Turn(Turns.FromEuler(value), weight);
            else
                target.Size(value, weight);
        }
    }

    /// <summary>
    /// Sets the other members that the clip changes, such as colours. If several clips set the same member, its values aren't blended: the
    /// clip that is applied last decides.
    /// </summary>
    public void Drive(float time)
    {
        foreach (MemberDrive drive in drives)
            drive.Apply(time);
    }

    private static Transform? Find(Transform root, string path) => path == "" ? root : root.Find(path);

    private static (int From, int To, float Share) Between(float place, int count)
    {
        // With 10 poses, place 7.5 gives 7, 8 and 0.5; place 12 gives 9, 9 and 1, the last pose. A
        // negative place gives the first. The count must be at least 1, or Clamp throws.
        int from = Math.Clamp((int)place, 0, count - 1);
        return (from, Math.Min(from + 1, count - 1), Math.Clamp(place - from, 0, 1));
    }
}
