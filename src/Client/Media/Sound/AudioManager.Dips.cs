namespace RuneClash.Media;

// Music steps back for the few sounds that nobody may miss.
public sealed partial class AudioManager
{
    /// <summary>Seconds before the end of a result's fanfare at which the music comes in.</summary>
    private const float MusicLead = 0.5f;

    private static void MakeRoomFor(SoundClip clip)
    {
        string name = clip.Name;
        if (name.StartsWith("result_", StringComparison.Ordinal))
            MusicDip.Ask(Math.Max(clip.Length - MusicLead, 0), 0);
        else if (
            name is "battle_start" or "versus" or "double_mana" or "extra_time" or "main_tower_fall"
            || name.EndsWith("_call", StringComparison.Ordinal)
            // his card is only dealt and touched
            || (name.EndsWith("_skill", StringComparison.Ordinal) && !name.StartsWith("card_", StringComparison.Ordinal))
        )
            MusicDip.Ask();
    }
}
