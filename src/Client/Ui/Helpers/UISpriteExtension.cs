namespace K.Utils;

/// <summary>Sizes that keep a picture's proportions.</summary>
public static class UISpriteExtension
{
    /// <param name="overlapPreSize">Keeps the present width.</param>
    public static void MakePixelPerfectBasedOnWidth(this UISprite _target, bool overlapPreSize)
    {
        int width = _target.width;
        _target.aspectSource = UIWidget.AspectSource.Free;
        _target.MakePixelPerfect();
        _target.aspectSource = UIWidget.AspectSource.BasedOnWidth;
        if (overlapPreSize)
            _target.width = width;
    }

    /// <param name="overlapPreSize">Keeps the present height.</param>
    public static void MakePixelPerfectBasedOnHeight(this UISprite _target, bool overlapPreSize)
    {
        int height = _target.height;
        _target.aspectSource = UIWidget.AspectSource.Free;
        _target.MakePixelPerfect();
        _target.aspectSource = UIWidget.AspectSource.BasedOnHeight;
        if (overlapPreSize)
            _target.height = height;
    }

    /// <summary>A side of 0 follows from the other one.</summary>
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
