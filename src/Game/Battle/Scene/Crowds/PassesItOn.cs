using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They wait one behind another, close together. Whoever strikes one of them only sees a nudge go through the row, and the last flies off. Every other one comes down again, on whoever that was.</summary>
/// <param name="fire">What they wait for.</param>
internal sealed class PassesItOn(Vector3 fire) : CrowdAct
{
    private const float First = 2.2f, Gap = 0.68f, Larger = 1.2f;

    /// <summary>From one to the next it takes so long, and so far each gives way.</summary>
    private const float Next = 0.07f, Nudge = 0.07f, NudgeSeconds = 0.18f;

    private const float FliesFar = 3.2f, FliesHigh = 2, FlySeconds = 1, Laughs = 0.5f;

    private readonly List<CharacterState> row = [];
    private Vector3 way;
    private float struckAt = float.NegativeInfinity;
    private int all, first;

    public override (float Done, int All) Progress => (all - row.Count, all);

    protected override string Tip => "StrikeTheFirst";

    protected override int Least => 1;

    protected override float Reads => 0.6f;

    protected override SceneObject? Goal => row.Count > 0 ? Beside(row[0]) : null;

    protected override void Begin()
    {
        (way, all) = (Way(fire, Middle, Vector3.UnitZ), Crowd.Count);
        Grow(Crowd, Larger);
        row.AddRange(Crowd);
        for (var n = 0; n < all; n++)
        {
            row[n].GetComponent<Monster_AI>().Alive()?.Enabled = false;
            Put(row[n], fire + way * (First + n * Gap));
        }
    }

    protected override void Play(CharacterState hero)
    {
        row.RemoveAll(static one => one == null || one.isDie);
        for (var n = 0; n < row.Count; n++)
        {
            var share = (Time.Seconds - struckAt - (n - first) * Next) / NudgeSeconds;
            row[n].pm?.RotateTo(fire);
            row[n].Lean(way, share is > 0 and < 1 ? Nudge * MathF.Sin(share * MathF.PI) : 0);
        }
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (Time.Seconds < struckAt + row.Count * Next + Next || !row.Contains(one))
            return;
        (struckAt, first) = (Time.Seconds, row.IndexOf(one));
        FightSounds.Tell("bump", one);
        var last = row[^1];
        last.CallLater(() => Send(last, hero), (row.Count - 1 - first) * Next);
    }

    protected override void OnEnd() => StandUp(row, way);

    private void Send(CharacterState last, CharacterState hero)
    {
        if (IsOver || !row.Remove(last))
            return;
        if (row.Count == 0)
            Decide(FlySeconds + Laughs);
        FightSounds.Tell("spring", last);
        ThirdCamera.Shake(1);
        if (row.Count == 0 || (all - row.Count) % 2 == 0 || !ComesDownOn(hero, last))
            Lofted.Begin(last, way * FliesFar, FliesHigh, FlySeconds, 2, () => Calm(last, hero));
    }
}
