using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is loose, all of him, and now it is he who runs round whoever steers: his thread lies around them, and as he pulls it tight they had better be out of it. Then he has nobody in it but himself, and each blow for that costs him a size.
/// </summary>
internal sealed class RunsRoundOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>He runs so far outside of what is red, once round and a little more, and is there after this part of the time.</summary>
    private const float Outside = 0.35f, Round = 400, Arrives = 0.15f;

    /// <summary>His thread lies so high, with a corner every so many degrees.</summary>
    private const float High = 0.3f, Corner = 24;
    private const int Stretches = 24;

    /// <summary>He is nearly as large again as he was, so that he is whole in the picture all the way round. A blow leaves so much of that, and so does his end.</summary>
    private const float Again = 0.8f, Less = 0.78f;

    private Tether? thread;
    private SceneObject? wrap;
    private Vector3 middle;
    private float from, near, far, runsAt, runs;
    private int way = 1;

    public override (Vector3 Middle, float Far)? Circles => thread != null ? (middle, far) : null;

    public override bool LooksAway => thread != null;

    /// <summary>He runs while one still reads that he will.</summary>
    protected override float Breath => 0.6f;

    /// <summary>He has his own thread round him.</summary>
    protected override string Spent => "tied";

    public override void Begin()
    {
        Mind.Dwindle(Again);
        base.Begin();
        RunsOutOfThread.Wear(Guest, Guest.GetMobaName());
        Guest.OnDead += _ => wrap.Alive()?.Destroy();
    }

    protected override string Order => "TurnOutOfThread";

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        base.Come(hero, exchange);
        foreach (var loop in exchange.marks)
            AsItShows(loop, seconds => RunRound(hero, loop.Wide + Outside, seconds));
    }

    private void RunRound(CharacterState hero, float wide, float seconds)
    {
        Tighten();
        wrap.Alive()?.Destroy();
        var off = BattleUtil.Flat(Guest.Object.Position - hero.Object.Position);
        (middle, from, near, far, runsAt, runs, way) = (hero.Object.Position, Maths.Bearing(off), off.Length(), wide, Since, seconds, -way);
        thread = new Tether(Guest.Object.Parent!, "yarn_thread", Stretches);
        Guest.SetOutOfReach(true); // nobody runs after him, back into it
        Mind.PutUp(Guest.Object.Position);
        FightSounds.Tell("rush", Guest);
    }

    protected override void Threaten(CharacterState hero)
    {
        if (thread == null)
            return;
        var gone = (Since - runsAt) / runs;
        if (gone >= 1)
        {
            Tighten();
            return;
        }

        var turned = Round * gone;
        Guest.Object.Position = At(turned, Maths.Lerp(near, far, Math.Min(1, gone / Arrives)));
        Guest.Object.FaceTo(At(turned + Corner, far));
        Repeat(Guest.Object, "run");
        var corners = Enumerable.Range(1, (int)(turned / Corner)).Select(n => Lying(n * Corner)).Append(Tether.On(Guest.Object, Bone.Chest)).ToList();
        thread.Thread(Lying(0), corners, 0, middle.Y);

        Func<Vector3> Lying(float degrees)
        {
            var place = At(degrees, far) + Vector3.UnitY * High;
            return () => place;
        }
    }

    private Vector3 At(float turned, float off) => middle + Maths.Towards(from + way * turned) * off;

    protected override void Settle() => Tighten();

    /// <summary>Where nobody is in it he pulls himself off his feet, and sits where they stood.</summary>
    private void Tighten()
    {
        if (thread == null)
            return;
        thread.LetGo();
        thread = null;
        Guest.SetOutOfReach(false);
        var isOut = CharacterManager.Steered is { } hero && Between(hero.Object.Position, middle) > far - Outside;
        if (isOut)
            Wrap();
        Mind.Move(Ground(isOut ? middle : Guest.Object.Position, 2, middle));
        FightSounds.Tell("haul", Guest);
    }

    /// <summary>One sees whom he has caught, and for as long as one may strike him.</summary>
    private void Wrap(float share = 1)
    {
        wrap.Alive()?.Destroy();
        wrap = Show("yarn_wrap", Guest.Object.Position, Guest.Object.LocalScale.X * share);
        Stuck.On(Guest, Bone.Chest, wrap, default);
    }

    protected override void GiveWay(CharacterState hero)
    {
        wrap.Alive()?.Destroy();
        Shrink("jumper_m");
        base.GiveWay(hero);
        Pose("stagger");
    }

    public override void End()
    {
        Tighten();
        if (IsDone)
        {
            Wrap(Less);
            Shrink("jumper_s");
        }

        base.End();
    }

    private void Shrink(string size)
    {
        Mind.Dwindle(Less);
        RunsOutOfThread.Wear(Guest, size);
    }
}
