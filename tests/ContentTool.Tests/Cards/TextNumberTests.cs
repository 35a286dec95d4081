/*
 * Checks how `TextNumbers` puts numbers from a small made-up skill table into texts, and that the
 * space before a unit becomes a no-break space.
 */
using RuneClash.ContentTool.Tables;
using Xunit;

namespace RuneClash.ContentTool.Tests.Cards;

public sealed class TextNumberTests
{
    /// <summary>
    /// Row 7 gives 1500 as 1.5 with `s`, and -2500 as 25 with `-%`.
    /// </summary>
    private readonly TextNumbers numbers = new(
        new TableSet(static name => name == "skill" ? "SKILL_ID,COOLTIME,DURATION1,VALUE1\n7,9,1500,-2500\n" : null)
    );

    [Theory]
    [InlineData("Burns for {skill.7.DURATION1s} s.", "Burns for 1.5~s.")]
    [InlineData("{skill.7.COOLTIME} sn’de bir", "9~sn’de bir")]
    [InlineData("{skill.7.COOLTIME}秒ごと", "9秒ごと")]
    [InlineData("Slows by {skill.7.VALUE1-%} at once.", "Slows by 25~% at once.")]
    [InlineData("Within {skill.7.COOLTIME} s of {skill.7.VALUE1-} steps", "Within 9~s of 2500 steps")]
    public void A_time_and_a_share_stay_in_one_line_with_their_units(string text, string filled) =>
        Assert.Equal(filled, numbers.Fill(text).Replace('\u00a0', '~'));
}
