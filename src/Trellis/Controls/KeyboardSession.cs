namespace Trellis;

/// <summary>One session of typing in a text field. Tells how it has ended.</summary>
public sealed class KeyboardSession
{
    public enum Status
    {
        /// <summary>The player is typing.</summary>
        Visible,

        /// <summary>The player has pressed the submit key.</summary>
        Done,

        /// <summary>The player has pressed Escape.</summary>
        Canceled,

        /// <summary>The player has clicked elsewhere, or the field was hidden or told to drop the focus.</summary>
        LostFocus,
    }

    public Status status { get; set; }

    public bool active => status == Status.Visible;

    public bool done => status == Status.Done;

    public bool wasCanceled => status == Status.Canceled;
}
