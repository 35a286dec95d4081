namespace K.Utils;

/// <summary>Sets the size of sprites. Where only one side is given, the other one follows from the proportions of the picture.</summary>
public static class UISpriteExtension
{
    /// <param name="overlapPreSize">Whether to keep the current width.</param>
    public static void MakePixelPerfectBasedOnWidth(this UISprite _target, bool overlapPreSize)
    {
        int width = _target.width;
        _target.aspectSource = UIWidget.AspectSource.Free;
        _target.MakePixelPerfect();
        _target.aspectSource = UIWidget.AspectSource.BasedOnWidth;
        if (overlapPreSize)
            _target.width = width;
    }

    /// <param name="overlapPreSize">Whether to keep the current height.</param>
    public static void MakePixelPerfectBasedOnHeight(this UISprite _target, bool overlapPreSize)
    {
        int height = _target.height;
        _target.aspectSource = UIWidget.AspectSource.Free;
        _target.MakePixelPerfect();
        _target.aspectSource = UIWidget.AspectSource.BasedOnHeight;
        if (overlapPreSize)
            _target.height = height;
    }

    /// <summary>
    /// Sets width and height. If one of them is 0, it follows from the other one. If both are 0, nothing changes. If the sprite keeps the
    /// proportions of its picture (see <see cref="UIWidget.aspectSource"/>), one side is then corrected.
    /// </summary>
    public static void SetSize(this UISprite _target, Vector2 size)
    {
        if (size == Vector2.zero)
            return;
        UIWidget.AspectSource before = _target.aspectSource;
        _target.aspectSource = UIWidget.AspectSource.Free;
        _target.Resize((int)size.x, (int)size.y);
        if (size.y <= 0)
            _target.MakePixelPerfectBasedOnWidth(true);
        else if (size.x <= 0)
            _target.MakePixelPerfectBasedOnHeight(true);
        else
            _target.aspectSource = before;
    }
}
