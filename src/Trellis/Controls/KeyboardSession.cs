namespace Trellis;

/// <summary>
/// The time in which a text field has the keyboard. It has the states of an on-screen keyboard, but the keys of the desktop set them.
/// </summary>
public sealed class KeyboardSession
{
    public enum Status
    {
        Visible,

        /// <summary>The player has pressed the submit key.</summary>
        Done,

        /// <summary>The player has pressed Escape.</summary>
        Canceled,

        /// <summary>The player has selected something else.</summary>
        LostFocus,
    }

    public Status status { get; set; }

    public bool active => status == Status.Visible;

    public bool done => status == Status.Done;

    public bool wasCanceled => status == Status.Canceled;
}
