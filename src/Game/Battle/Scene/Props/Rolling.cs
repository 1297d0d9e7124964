using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something on its way over the ground: it bowls over whom it meets, once on each stretch, and bounces off the edges. What is wide carries them along.</summary>
internal sealed class Rolling : Component
{
    /// <summary>Rows that say what it does to whom it meets: to ordinary foes, to large ones, to those who are called, who lie under something, and for whom time stands still.</summary>
    public const long Bowled = 306000021, Startled = 306000022, Rapt = 306000023, Covered = 306000024, Stopped = 306000030;

    private const float Fast = 8, Slow = 1.2f, Paces = 11, Carries = 0.9f, Share = 0.3f, BossShare = 0.04f, DustSeconds = 2, Edge = 0.3f;
    private const string Cloud = "Effect/Prefabs/Item/lands";

    /// <summary>Whom it has met on this stretch.</summary>
    private readonly HashSet<CharacterState> met = [];
    private SceneObject body = null!;
    private CharacterState hero = null!;
    private PlaythingNode row = null!;
    private Vector3 way;
    private float gone;

    private bool IsSent => row.sends is not null;

    public static Rolling Begin(SceneObject thing, SceneObject body, CharacterState hero, Vector3 way, PlaythingNode row)
    {
        var made = thing.AddComponent<Rolling>();
        (made.body, made.hero, made.way, made.row) = (body, hero, way, row);
        thing.LookAt(thing.Position + way);
        return made;
    }

    /// <param name="from">Where it came from that threw them.</param>
    public static void Strike(CharacterState foe, CharacterState hero, long states, Vector3? from = null)
    {
        var isLarge = BattleUtil.IsBoss(foe.CharData);
        Drum.Silence(foe);
        if (isLarge || from is not { } place || !Tumble.From(place, foe, hero))
            foe.AddStatesOf(isLarge ? Startled : states, hero);
        foe.GetComponent<Boss_AI>().Alive()?.Meet();
        foe.Hp((int)(foe.maxHp * (isLarge ? BossShare : Share)), HUDType.DamagePlayer, true, hero, false);
    }

    /// <summary>What they relied on is gone: a player who steers gets a chance by that, auto doesn't.</summary>
    public static void Startle(CharacterState foe)
    {
        if (CharacterManager.Steered is { } hero)
            foe.AddStatesOf(Startled, hero);
    }

    public static void Dust(Vector3 place) => EffectPool.Instance.Show(Cloud, place, DustSeconds);

    protected override void OnFrame()
    {
        var pace = IsSent ? Fast : Slow + (Fast - Slow) * (1 - gone / Paces);
        var step = way * (pace * Time.Delta);
        if (gone > 0 && Navigation.Ray(Object.Position, Object.Position + step + way * Edge, out var edge, Navigation.WalkMask))
        {
            if (!IsSent)
                Turn(edge.Normal);
            else if (row.deed == PlaythingDeed.Rolls)
                gone = Paces;
            step = IsSent && row.deed == PlaythingDeed.Sweeps ? step : Vector3.Zero;
        }

        Object.Position += step;
        if (!IsSent && Navigation.Nearest(Object.Position, out var ground, Paces, Navigation.WalkMask))
            Object.Position = ground; // what has rolled off the ground nobody could kick again
        gone += pace * Time.Delta;
        if (row.deed == PlaythingDeed.Rolls)
            body.LocalAngles = new Vector3(gone / row.high * 180 / MathF.PI, 0, 0);
        if (IsSent && row.deed == PlaythingDeed.Sweeps)
            Ebb();
        foreach (var foe in BattleUtil.FoesNear(Object.Position, row.wide + 1).ToArray())
            Meet(foe, step);
        if (gone < Paces)
            return;
        if (!IsSent && row.deed == PlaythingDeed.Sweeps)
            ThrowOff();
        if (IsSent)
            Object.Destroy();
        else
            Destroy();
    }

    /// <summary>A wave runs out: it sinks, and the sand drinks what is left.</summary>
    private void Ebb()
    {
        const float sinks = 3.5f, dries = 0.8f, film = 0.04f;
        var left = Paces - gone;
        body.LocalScale = body.LocalScale with { Y = Maths.Lerp(film, 1, Maths.Smooth(left / sinks)) };
        body.GetComponent<ModelRenderer>().Alive()?.Presence = Math.Clamp(left / dries, 0, 1);
    }

    /// <summary>Whoever has come along to the end falls off.</summary>
    private void ThrowOff()
    {
        foreach (var foe in BattleUtil.FoesNear(Object.Position, row.wide + 1).Where(met.Contains).ToArray())
            Strike(foe, hero, Bowled, Object.Position - way);
    }

    private void Turn(Vector3 normal)
    {
        if (Vector3.Dot(way, normal) >= 0)
            return;
        if (row.deed == PlaythingDeed.Sweeps)
            ThrowOff();
        way = Vector3.Normalize(BattleUtil.Flat(Vector3.Reflect(way, normal)));
        Object.LookAt(Object.Position + way);
        met.Clear();
    }

    private void Meet(CharacterState foe, Vector3 step)
    {
        var off = BattleUtil.Flat(foe.Object.Position - Object.Position);
        var ahead = Vector3.Dot(off, way);
        if (MathF.Abs(ahead) > Math.Min(row.wide, Carries) + GameLibrary.GetExtendDis(foe) || (off - way * ahead).Length() > row.wide + GameLibrary.GetExtendDis(foe))
            return;
        if (row.deed == PlaythingDeed.Sweeps && !BattleUtil.IsBoss(foe.CharData))
            foe.pm?.FastMove(step, false);
        if (!met.Add(foe))
            return;
        Strike(foe, hero, row.deed == PlaythingDeed.Sweeps ? Covered : Bowled, row.deed == PlaythingDeed.Sweeps ? null : Object.Position - way);
        Dust(foe.Object.Position);
        Plaything.Cry(foe, row);
    }
}
