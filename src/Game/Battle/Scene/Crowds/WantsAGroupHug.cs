using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Now all of them are lit, and all want a hug from whoever steers. One knock, and it goes off among the others, who go off as well.</summary>
internal sealed class WantsAGroupHug : CrowdAct
{
    /// <summary>They come one after another.</summary>
    private const float Between = 0.45f;

    /// <summary>So near is a hug, and so far a bang throws them. It sets off who stands next to it, a little later.</summary>
    private const float Hug = 0.8f, Reach = 1.9f, Close = 1.3f, Flies = 0.3f, Next = 0.45f;

    /// <summary>They wait so far apart, in rows of so many. What a bang costs the hero: there are many.</summary>
    private const float Tall = 1.25f, Apart = 1.5f, Costs = 0.025f;

    /// <summary>However many a blow has met, they go off one after another. Nobody ends in another way.</summary>
    private const float BetweenKnocks = 0.6f, Left = 0.3f;

    private const int Row = 4;
    private const float Spark = 1, Flickers = 0.15f, FlickerPace = 18, CallsEvery = 2.6f;
    private static readonly Vector3 Hot = new(1, 0.75f, 0.1f);

    private readonly Dictionary<CharacterState, SceneObject> sparks = [];
    private readonly Dictionary<CharacterState, float> burstAt = [];
    private float knockedAt;
    private bool isBursting;

    protected override SceneObject? Goal => Nearest(Crowd.Where(one => !burstAt.ContainsKey(one)))?.Object;

    protected override string Tip => "KnockOneOfThem";

    protected override int Least => 1;

    protected override void Begin()
    {
        var (middle, ahead) = (Middle, Ahead);
        Grow(Crowd, Tall);
        for (var n = 0; n < Crowd.Count; n++)
        {
            var one = Crowd[n];
            Put(one, middle + InRanks(n, Row, Apart, ahead));
            sparks[one] = Show("lit_spark", one.Object.Position);
            one.OnDamageBy += (_, by) =>
            {
                if (!IsOver && !isBursting && by == CharacterManager.Steered)
                    Knock(one);
            };
        }
    }

    protected override void Play(CharacterState hero)
    {
        foreach (var (one, spark) in sparks.ToArray())
        {
            if (one != null && !one.isDie)
            {
                Glow(one, spark);
                continue;
            }

            sparks.Remove(one!);
            spark.Destroy();
        }

        if (Since < Reads)
            return;
        var comes = (int)((Since - Reads) / Between) + 1;
        foreach (var one in Crowd.ToArray())
        {
            if (burstAt.TryGetValue(one, out var due))
            {
                if (Time.Seconds > due)
                    Burst(one, hero);
                continue;
            }

            if (comes-- <= 0)
                continue;
            Station(one, hero.Object.Position);
            if (BattleUtil.ReachPos(one, hero, Hug))
                SetOff(one, Flies);
        }

        if (Speaks(CallsEvery))
            Say(Nearest(Crowd), "GroupHug" + Spoken % 2);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (Knock(one))
            Tumble.From(hero.Object.Position, one, hero);
    }

    private static void Glow(CharacterState one, SceneObject spark)
    {
        var flicker = MathF.Sin(Time.Seconds * FlickerPace + one.Object.Position.X);
        spark.LocalScale = new Vector3(Spark + Flickers * flicker);
        spark.Position = one.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(one.Object) + 0.15f);
        foreach (var skin in one.GetSkins())
            skin.Alive()?.Dye(Hot, 0.35f + 0.2f * flicker);
    }

    private bool Knock(CharacterState one)
    {
        if (Since < Reads || Time.Seconds < knockedAt + BetweenKnocks || burstAt.ContainsKey(one))
            return false;
        knockedAt = Time.Seconds;
        SetOff(one, Flies);
        return true;
    }

    private void SetOff(CharacterState one, float after) => burstAt.TryAdd(one, Time.Seconds + after);

    private void Burst(CharacterState one, CharacterState hero)
    {
        var next = Nearest(Crowd.Where(other => !burstAt.ContainsKey(other) && BattleUtil.ReachPos(other, one, Close)), one);
        isBursting = true;
        WantsAHug.Burst(one, hero, Reach, Costs, Left);
        isBursting = false;
        if (next != null)
            SetOff(next, Next);
    }
}
