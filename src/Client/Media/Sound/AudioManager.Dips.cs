namespace RuneClash.Media;

// Lowers the music during a few important sounds.
public sealed partial class AudioManager
{
    /// <summary>Seconds before the end of a result fanfare at which the music can be heard again.</summary>
    private const float MusicLead = 0.5f;

    private static void LowerMusicFor(SoundClip clip)
    {
        string name = clip.Name;
        if (name.StartsWith("result_", StringComparison.Ordinal))
            MusicDip.Ask(Math.Max(clip.Length - MusicLead, 0), 0);
        else if (
            name is "battle_start" or "versus" or "double_mana" or "extra_time" or "main_tower_fall"
            || name.EndsWith("_call", StringComparison.Ordinal)
            // the Herald's own skill, but not the sounds of his card in the hand
            || (name.EndsWith("_skill", StringComparison.Ordinal) && !name.StartsWith("card_", StringComparison.Ordinal))
        )
            MusicDip.Ask();
    }
}
