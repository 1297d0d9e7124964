using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He has held a sneeze since the war, and now somebody comes with a feather. He runs for his life; whoever catches him three times tickles it out of him, and it takes him up into the sky.
/// </summary>
internal sealed class FearsFeathers(Boss_AI mind, CharacterState guest, BossActNode act) : HoldsASneeze(mind, guest, act)
{
    private const int Tickles = 3;

    /// <summary>Of the pace of whoever is after him he has so much, less each time. He keeps so close to the middle of his floor, and looks so far ahead.</summary>
    private const float Fast = 1, Slower = 0.08f, Room = 3.6f, Ahead = 1.6f;

    /// <summary>The feather reaches so far. It points at him, whoever holds it, and trembles.</summary>
    private const float Reach = 1.05f, Quick = 1.25f, Out = 0.1f, High = 0.78f, Rises = 0.25f, Trembles = 0.12f, TremblePace = 16, FeatherSize = 1.7f;

    /// <summary>Half a sneeze throws him so far, head over heels, and whoever has tickled it out of him back.</summary>
    private const float HopSeconds = 0.65f, HopHigh = 1.2f, HopFar = 4, BlownBack = 2.6f, BlowSeconds = 0.4f;

    private const float HoldSeconds = 0.8f, Begins = 1;

    private SceneObject feather = null!;
    private Vector3 from, to, blow;
    private float blownUntil, hopsUntil;
    private int tickled;

    public override (float Done, int All) Progress => (tickled, Tickles);

    protected override float Waits => 20;

    protected override float Glance => 9.5f;

    public override SceneObject? Beckons => tickled < Tickles ? Guest.Object : null;

    public override float? HeroesPace => Quick;

    public override bool ShowsFace => Time.Seconds > hopsUntil && tickled < Tickles;

    public override Vector3? GoesTo => tickled < Tickles && Since > Begins / 2 && Time.Seconds > hopsUntil ? Away : null;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.LeaveFloor();
        feather = Show("great_feather", Guest.Object.Position, FeatherSize);
        Carry();
        if (CharacterManager.Steered is { } hero)
            Hop(hero);
    }

    public override void Play()
    {
        Redden(tickled + 0.3f);
        Carry();
        var now = Time.Seconds;
        if (HasSneezed)
        {
            Fly();
            return;
        }

        if (now < blownUntil)
            CharacterManager.Steered?.pm!.FastMove(blow * (Time.Delta / BlowSeconds), false);
        if (now < hopsUntil)
        {
            Fling(from, to, HopHigh, 2, 1 - (hopsUntil - now) / HopSeconds);
            return;
        }

        if (tickled == Tickles)
        {
            Guest.Object.LookAt(Guest.Object.Position - IntoPicture); // everybody is to see this
            if (now > hopsUntil + HoldSeconds)
                Sneeze();
            return;
        }

        Mind.Roll(Vector3.UnitZ, 0);
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Guest.Haste = (Fast - Slower * tickled) * Quick * hero.moveSpeed / Guest.moveSpeed;
        if (Since > Begins && Between(hero.Object.Position, Guest.Object.Position) < Reach)
            Tickle(hero);
    }

    public override void End()
    {
        base.End();
        feather.Destroy();
    }

    /// <summary>Off, and along the rim where there is nothing beyond it.</summary>
    private Vector3 Away
    {
        get
        {
            var here = Guest.Object.Position;
            var (off, outwards) = (BattleUtil.Flat(here - (CharacterManager.Steered?.Object.Position ?? Middle)), BattleUtil.Flat(here - Middle));
            var way = off.Length() > 0.1f ? Vector3.Normalize(off) : Guest.Object.Forward;
            if (outwards.Length() > Room / 2 && Vector3.Dot(way, outwards) > 0)
            {
                var along = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, outwards));
                way = Vector3.Normalize(along * (Vector3.Dot(along, way) < 0 ? -1 : 1) - outwards / Room * 0.4f);
            }

            return Ground(here + way * Ahead, 1, Middle);
        }
    }

    /// <summary>It is as large as whoever holds it, and hides nobody's face.</summary>
    private void Carry()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        feather.Active = tickled < Tickles;
        var (into, way) = (IntoPicture, BattleUtil.Flat(Guest.Object.Position - hero.Object.Position));
        way = way.Length() > 0.1f ? Vector3.Normalize(way) : hero.Object.Forward;
        feather.Position = hero.Object.Position + Vector3.UnitY * High + way * Out;
        // Along its quill, and flat towards whoever looks on.
        var along = Vector3.Normalize(way + Vector3.UnitY * Rises + Maths.RightOf(way) * (Trembles * MathF.Sin(Time.Seconds * TremblePace)));
        var across = Vector3.Normalize(Vector3.Cross(along, Vector3.UnitY - into));
        var flat = Vector3.Cross(across, along);
        feather.Rotation = Quaternion.CreateFromRotationMatrix(new Matrix4x4(across.X, across.Y, across.Z, 0, along.X, along.Y, along.Z, 0, flat.X, flat.Y, flat.Z, 0, 0, 0, 0, 1));
    }

    private void Tickle(CharacterState hero)
    {
        tickled++;
        Say("Tickled" + tickled, WordsSeconds);
        FightSounds.Tell("critical", Guest);
        ThirdCamera.instance.Alive()?.DoShake(tickled);
        if (tickled == Tickles)
        {
            Mind.PutUp(Guest.Object.Position);
            hopsUntil = Time.Seconds;
            return;
        }

        blownUntil = Time.Seconds + BlowSeconds;
        Hop(hero);
    }

    /// <summary>As far from the feather as his floor is wide.</summary>
    private void Hop(CharacterState hero)
    {
        var here = Guest.Object.Position;
        Mind.PutUp(here);
        var off = BattleUtil.Flat(here - hero.Object.Position);
        var way = Vector3.Dot(off, here - Middle) > 0 && Between(here, Middle) > Room / 2 ? -off : off;
        var place = here + (way.Length() > 0.1f ? Vector3.Normalize(way) : hero.Object.Forward) * HopFar;
        if (Between(place, Middle) is > Room and var far)
            place = Middle + (place - Middle) * (Room / far);
        (from, to, hopsUntil) = (here, Ground(place, 1, Middle), Time.Seconds + HopSeconds);
        blow = Vector3.Normalize(BattleUtil.Flat(from - to) + hero.Object.Forward * 0.01f) * BlownBack; // the other way
        Mind.CallLater(() => Mind.Move(to), HopSeconds);
    }
}
