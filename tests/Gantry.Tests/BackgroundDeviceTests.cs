/*
 * Compares two ways to draw the same 60 frames: straight into a Ledger, and through a
 * BackgroundDevice that passes its calls on to a second Ledger. Draw makes the calls, and each
 * ledger writes them down as lines of text, so one comparison covers the calls, their values and
 * their order. The second ledger also asks its Hold at each noted call whether the current thread
 * holds the driver. One thread must Leave the driver before another can Take it.
 */
using System.Runtime.InteropServices;
using System.Text;
using Gantry.Device;

namespace Gantry.Tests;

public sealed class BackgroundDeviceTests
{
    /// <summary>
    /// While the background thread draws, the game's own thread only records its calls. `MakeTexture` returns a value, so it can't be
    /// recorded. So in frame 40 the game's thread takes the driver over, and makes all calls itself for some frames. Then the background
    /// thread draws again.
    /// </summary>
    [Fact]
    public void The_background_thread_makes_the_same_calls_in_the_same_order_and_only_while_it_holds_the_driver()
    {
        Ledger direct = new(null);
        Ledger late = new(new Hold());
        BackgroundDevice aside = new(late, late.Hold!);
        foreach (IGraphicsDevice device in (IGraphicsDevice[])[direct, aside])
        {
            for (int frame = 0; frame < 60; frame++)
                Draw(device, frame);
            // This must come before the texts are compared. It adds the last line, and calls that
            // were still waiting must have reached the ledger when it returns.
            device.Dispose();
        }

        Assert.Equal(direct.Text, late.Text);
        Assert.Equal(0, late.Trespasses);
        // Without this check the test would also pass if the game's thread made all calls itself.
        Assert.True(late.Hold!.Threads > 1, "nothing was drawn aside");
    }

    private static void Draw(IGraphicsDevice device, int frame)
    {
        // The frame number is part of many values, so a call that slips into another frame changes
        // the text.
        device.UseTarget(new TargetHandle(3, 4, 5, 6, frame));
        device.Clear(new Color(0.1f, 0.2f, 0.3f, 0.4f));
        device.ClearDepth();
        device.Use(Blend.Premultiplied, Cull.None, DepthUse.Overwrite);
        device.UseProgram(frame);
        device.Set(1, 0.5f);
        device.Set(2, new Vec2(1, 2));
        device.Set(3, new Vec3(1, 2, 3));
        device.Set(4, new Vec4(1, 2, 3, frame));
        device.Set(5, Mat4.CreateTranslation(1, frame, 3));
        device.Set(6, [new Vec4(frame), new Vec4(7)]);
        // The ledger's MakeTexture returns the number of calls noted so far, and Set writes that
        // number down. Without these two a frame has 21 calls, 11 of them before this line, so
        // frame 2 gets 2 × 21 + 11 + 1 = 54. If a call is missing before it, or the result is lost
        // on its way back, the line differs.
        if (frame is 2 or 40)
            device.Set(7, 1, device.MakeTexture(1, 1, [1, 2, 3, 4], true));
        device.WriteTexture(8, 1, 2, 1, 1, [9, 8, 7, (byte)frame]);
        device.WriteMesh(9, [1, 2, 3]);
        // in frame 30 this mesh has 3 MB, so the recording of the calls must grow
        device.WriteMesh(9, new byte[frame == 30 ? 3_000_000 : 5], [1, 2, (ushort)frame]);
        device.Draw(9, 3, frame);
        device.Hurry();
        device.FreeMesh(10);
        device.FreeTexture(11);
        device.FreeTarget(new TargetHandle(12, 1, 1, 13, 14));
        device.FreeProgram(15);
        device.Show();
    }

    private sealed class Hold : IDriverHold
    {
        private readonly HashSet<int> threads = [];

        /// <summary>
        /// The thread that creates the Hold has the driver from the start, without a call of Take.
        /// </summary>
        public int Holder { get; private set; } = Environment.CurrentManagedThreadId;
        public int Threads => threads.Count;

        public void Take()
        {
            Assert.Equal(0, Holder);
            threads.Add(Holder = Environment.CurrentManagedThreadId);
        }

        public void Leave()
        {
            Assert.Equal(Environment.CurrentManagedThreadId, Holder);
            // The first holder got the driver without Take, so it is counted here. The set keeps
            // each thread only once.
            threads.Add(Holder);
            Holder = 0;
        }
    }

    /// <summary>Records the calls, and counts those by a thread that doesn't hold the driver.</summary>
    private sealed class Ledger(Hold? hold) : IGraphicsDevice
    {
        private readonly StringBuilder calls = new();
        private int made;

        public Hold? Hold => hold;
        public int Trespasses { get; private set; }
        public string Text => calls.ToString();
        public bool IsSoftware => true;

        /// <summary>
        /// The result is the number of calls so far, and serves as the handle of a new texture. A
        /// trespass is counted and the call still noted, so the texts stay comparable. Without a
        /// hold nothing is checked.
        /// </summary>
        private int Note(string call)
        {
            if (hold != null && hold.Holder != Environment.CurrentManagedThreadId)
                Trespasses++;
            calls.AppendLine(call);
            return ++made;
        }

        /// <summary>
        /// A hash keeps the line short even for 3 MB. It is taken during the call, so if a device
        /// replays values that have changed since they were recorded, the texts differ.
        /// </summary>
        private static string Sum<T>(ReadOnlySpan<T> values)
            where T : unmanaged => Convert.ToHexString(System.Security.Cryptography.SHA256.HashData(MemoryMarshal.AsBytes(values)));

        public int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies) => Note($"make texture {Sum(rgba)}");

        public void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba) =>
            Note($"write texture {(texture, x, y, width, height)} {Sum(rgba)}");

        public void FreeTexture(int texture) => Note($"free texture {texture}");

        /// <summary>
        /// Draw calls none of the methods that have a fixed result, as this one does, and they add
        /// no line to the text.
        /// </summary>
        public TargetHandle MakeTarget(int width, int height, TargetKind kind) => default;

        public void FreeTarget(in TargetHandle target) => Note($"free {target}");

        public byte[] ReadTarget(in TargetHandle target) => [];

        public int MakeProgram(string vertex, string fragment, out string reason)
        {
            reason = "";
            return 0;
        }

        public int PlaceOf(int program, string value) => 0;

        public void FreeProgram(int program) => Note($"free program {program}");

        public int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0) => 0;

        public void WriteMesh(int mesh, ReadOnlySpan<byte> corners) => Note($"write mesh {mesh} {Sum(corners)}");

        public void WriteMesh(int mesh, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes) =>
            Note($"write mesh {mesh} {Sum(corners)} {Sum(indexes)}");

        public void FreeMesh(int mesh) => Note($"free mesh {mesh}");

        public void UseTarget(in TargetHandle target) => Note($"use {target}");

        public void Clear(Color color) => Note($"clear {color}");

        public void ClearDepth() => Note("clear depth");

        public void Use(Blend blend, Cull cull, DepthUse depth) => Note($"use {blend} {cull} {depth}");

        public void UseProgram(int program) => Note($"use program {program}");

        public void Set(int place, float value) => Note($"set {place} {value}");

        public void Set(int place, Vec2 value) => Note($"set {place} {value}");

        public void Set(int place, Vec3 value) => Note($"set {place} {value}");

        public void Set(int place, Vec4 value) => Note($"set {place} {value}");

        public void Set(int place, in Mat4 value) => Note($"set {place} {value}");

        public void Set(int place, ReadOnlySpan<Vec4> values) => Note($"set {place} {Sum(values)}");

        public void Set(int place, int slot, int texture) => Note($"set {place} {slot} {texture}");

        public void Draw(int mesh, int firstIndex, int count) => Note($"draw {mesh} {firstIndex} {count}");

        public void Hurry() => Note("hurry");

        public void Show() => Note("show");

        public void Dispose() => Note("end");
    }
}
