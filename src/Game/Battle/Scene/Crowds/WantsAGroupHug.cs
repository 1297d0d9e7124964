using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Now all of them are lit, and all want a hug from whoever steers. One knock, and they go off, one after another, but for one whose fuse was wet. It dries.</summary>
internal sealed class WantsAGroupHug : CrowdAct
{
    /// <summary>They come one after another.</summary>
    private const float Between = 0.45f;

    /// <summary>So near is a hug, and so far a bang throws them. The next one goes off a little later.</summary>
    private const float Hug = 0.8f, Reach = 1.9f, Next = 0.2f, Flies = 0.3f;

    /// <summary>From 1-4 on a hug is to be feared: the ground is red before it, so wide, and the next one comes so much later.</summary>
    private const float HugWide = 1, BetweenHugs = 0.8f;

    /// <summary>They wait so far apart, in rows of so many. What a bang costs the hero: there are many.</summary>
    private const float Tall = 1.35f, Apart = 1.5f, Costs = 0.02f;

    /// <summary>Nobody ends in another way.</summary>
    private const float Left = 0.3f;

    /// <summary>Whoever is struck first hisses for so long: that is the time to get away from it. So wide the ground is red, and so much it costs.</summary>
    private const float Hisses = 1.25f, BangWide = 1.8f, BangCosts = 0.24f;

    private const int Row = 4;
    private const float Spark = 1, Flickers = 0.15f, FlickerPace = 18, CallsEvery = 2.6f;
    private static readonly Vector3 Hot = new(1, 0.75f, 0.1f);

    /// <summary>Who hasn't gone off says so after so long, and has so long to look at it.</summary>
    private const float Notices = 0.5f, Dries = 2.2f;

    private readonly Dictionary<CharacterState, SceneObject> sparks = [];
    private CharacterState? wet;
    private EffectBossWarn? hug;
    private (CharacterState? One, Vector3 Place) hissing;
    private float hugsAt;

    protected override string Tip => "KnockOneOfThem";

    protected override int Least => 1;

    protected override float Longest => 25;

    /// <summary>They come themselves.</summary>
    protected override bool Throws => false;

    public override float Lingers => 1.2f;

    protected override void Begin()
    {
        var (middle, ahead) = (Middle, Ahead);
        Grow(Crowd, Tall);
        for (var n = 0; n < Crowd.Count; n++)
        {
            Put(Crowd[n], middle + InRanks(n, Row, Apart, ahead));
            Light(Crowd[n]);
        }
    }

    protected override void Play(CharacterState hero)
    {
        Glow();
        if (Since < Reads)
            return;
        foreach (var one in Crowd.Take((int)((Since - Reads) / Between) + 1).ToArray())
        {
            Station(one, hero.Object.Position);
            if (!BattleUtil.ReachPos(one, hero, Hug))
                continue;
            if (Insists)
                Embrace(one, hero);
            else
                SetOff(one, hero);
            return;
        }

        if (Speaks(CallsEvery))
            Say(Nearest(Crowd), "GroupHug" + Spoken % 2);
    }

    /// <summary>Whoever steps aside has them hug each other.</summary>
    private void Embrace(CharacterState one, CharacterState hero)
    {
        if (Time.Seconds < hugsAt || !EffectBossWarn.MayAim)
            return;
        hugsAt = Time.Seconds + RedFor + BetweenHugs;
        hug = AimAt(hero, one, hero.Object.Position, RedFor, isMet =>
        {
            if (!isMet && !IsDecided && one.IsStanding())
                SetOff(one, hero);
        }, new Vector2(HugWide));
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (Insists)
        {
            hug.Alive()?.Cancel();
            hissing = (one, one.Object.Position);
            AimAt(hero, one, one.Object.Position, Hisses, _ => hissing = default, new Vector2(BangWide), costs: BangCosts).Outlives = true; // it flies off with that bang
        }
        else
            Tumble.From(hero.Object.Position, one, hero);
        SetOff(one, hero, Insists ? Hisses : Flies);
    }

    protected override void GoOn(CharacterState hero)
    {
        Glow();
        if (hissing.One.IsStanding())
            Put(hissing.One, hissing.Place); // whatever else meets it: the red is where it goes off
    }

    /// <summary>And now it wants a hug more than ever.</summary>
    protected override void Finish(CharacterState hero)
    {
        if (!wet.IsStanding())
        {
            End();
            return;
        }

        Light(wet);
        FightSounds.Tell("flare-up", wet);
        Say(wet, "FuseDry");
        wet = null;
        Repeat();
    }

    private void Light(CharacterState one)
    {
        sparks[one] = Show("lit_spark", one.Object.Position);
        Stuck.On(one, Bone.Chest, sparks[one], WantsAHug.Fuse);
    }

    private void Glow()
    {
        foreach (var (one, spark) in sparks.ToArray())
        {
            if (!one.IsStanding())
            {
                sparks.Remove(one!);
                spark.Destroy();
                continue;
            }

            var flicker = MathF.Sin(Time.Seconds * FlickerPace + one.Object.Position.X);
            spark.LocalScale = new Vector3(Spark + Flickers * flicker);
            one.Dye(Hot, 0.35f + 0.2f * flicker);
        }
    }

    /// <summary>From there on to the last of them.</summary>
    private void SetOff(CharacterState first, CharacterState hero, float after = Flies)
    {
        var row = Crowd.OrderBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, first.Object.Position)).ToArray();
        if (row.Length > 2 && wet == null)
        {
            (wet, row) = (row[^1], row[..^1]);
            if (sparks.Remove(wet, out var spark))
                spark.Destroy();
            wet.CallLater(() => Say(wet, "FuseWet"), after + row.Length * Next + Notices);
        }

        Decide(after + row.Length * Next + (wet == null ? 0 : Notices + Dries));
        foreach (var (n, one) in row.Index())
        {
            Station(one, one.Object.Position);
            one.CallLater(() =>
            {
                if (!one.isDie)
                    WantsAHug.Burst(one, hero, Reach, Insists ? 0 : Costs, Left);
            }, after + n * Next);
        }
    }
}
