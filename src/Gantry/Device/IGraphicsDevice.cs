using System;

namespace Gantry.Device;

public enum Blend { None, Premultiplied, Added }
public enum Cull { Back, Front, None }

/// <summary>
/// All calls to the graphics chip, thin and without knowledge of the world. Its twin that does nothing serves headless runs.
/// Handles are plain numbers, 0 = none.
/// </summary>
public interface IGraphicsDevice : IDisposable
{
    int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smaller);
    void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba);
    void FreeTexture(int texture);

    /// <summary>An off-screen picture; texture = what was drawn into it, upside down.</summary>
    (int Target, int Texture) MakeTarget(int width, int height, bool depth);
    void FreeTarget(int target);

    /// <summary>0 and a line in the log when it does not compile.</summary>
    int MakeProgram(string name, string vertex, string fragment);
    int PlaceOf(int program, string uniform);
    void FreeProgram(int program);

    /// <param name="layout">Floats per attribute, in order.</param>
    int MakeMesh(ReadOnlySpan<float> vertices, ReadOnlySpan<int> layout, ReadOnlySpan<ushort> indexes, bool changes);
    void WriteMesh(int mesh, ReadOnlySpan<float> vertices);
    void FreeMesh(int mesh);

    void UseTarget(int target, int width, int height);
    void ClearTarget(Color? color, bool depth);
    void UseProgram(int program);
    void Set(int place, float value);
    void Set(int place, Vec2 value);
    void Set(int place, Vec4 value);
    void Set(int place, in Mat4 value);
    void Set(int place, int slot, int texture);
    void State(Blend blend, Cull cull, bool depthTest, bool depthWrite);
    void Draw(int mesh, int firstIndex, int count);
    void Show();
}
