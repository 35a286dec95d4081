namespace K;

/// <summary>A rectangle. It is a class, so a change affects everyone who has a reference to it.</summary>
public class Rect
{
    public float m_XMin;
    public float m_YMin;
    public float m_Width;
    public float m_Height;

    public Rect(float x, float y, float width, float height)
    {
        m_XMin = x;
        m_YMin = y;
        m_Width = width;
        m_Height = height;
    }

    public float x
    {
        set => m_XMin = value;
    }

    public float y
    {
        set => m_YMin = value;
    }

    public float width
    {
        set => m_Width = value;
    }

    public float height
    {
        set => m_Height = value;
    }

    public float xMin => m_XMin;

    public float yMin => m_YMin;

    public float xMax => m_Width + m_XMin;

    public float yMax => m_Height + m_YMin;
}
