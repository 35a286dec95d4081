namespace RuneClash.Media;

// Lowers the music, so that a few important sounds can be heard.
public sealed partial class AudioManager
{
    /// <summary>The music can be heard again about this many seconds before the end of a result fanfare.</summary>
    private const float MusicLead = 0.5f;

    private static void LowerMusicFor(SoundClip clip)
    {
        string name = clip.Name;
        if (name.StartsWith("result_", StringComparison.Ordinal))
            MusicDip.Ask(Math.Max(clip.Length - MusicLead, 0), 0);
        else if (
            name is "battle_start" or "versus" or "double_mana" or "extra_time" or "main_tower_fall"
            || name.EndsWith("_call", StringComparison.Ordinal)
            // the skill of a Herald, such as `maud_skill`, but not the sounds of cards, such as `card_use_skill`
            || (name.EndsWith("_skill", StringComparison.Ordinal) && !name.StartsWith("card_", StringComparison.Ordinal))
        )
            MusicDip.Ask();
    }
}
