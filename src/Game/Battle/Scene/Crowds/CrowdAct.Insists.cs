using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// From 1-2 to 2-10 they have time. Whoever only stands there, holds a key or doesn't find out has what they have at hand come down on them, again and again, and nobody falls until what they ask for was done.
// Nor does anybody fall who has come back, until they have had a go at whoever it was: one skill would end the game before it has begun.
internal abstract partial class CrowdAct
{
    /// <summary>So often something comes down, and so wide the ground is red before; and that is what it costs, up to 1-3 and from then on.</summary>
    private const float UrgesEvery = 2.4f, UrgeWide = 0.95f, UrgeCostsFirst = 0.08f, UrgeCosts = 0.16f, ThingWide = 0.42f;

    /// <summary>After so many times as long as it lasts elsewhere they fight like anybody: nobody is left alone with what they can't find. Up to 1-3 that is sooner, and they go home.</summary>
    private static float Longer => StoryRules.MustLead ? 2 : 1.3f;

    /// <summary>Whoever comes back so many levels later may sweep through them.</summary>
    private const int FarAhead = 30;

    private float urgesAt;

    /// <summary>Red ground of theirs has ended since they have come back, whomever it has met.</summary>
    private bool haveAimed;

    /// <summary>It only ends as it is told.</summary>
    protected bool Insists => StoryRules.CrowdsInsist && !IsOptional && !BattleKind.Running.HasWard;

    /// <summary>Whoever doesn't want to may leave it.</summary>
    protected virtual bool IsOptional => false;

    /// <summary>Whoever waits isn't in trouble anyway.</summary>
    protected virtual bool Throws => true;

    private bool HaveHadTheirGo(CharacterState hero) => haveAimed || !Insists || crowd.Count > 0 && hero.CharData?.lvl >= crowd[0].CharData?.lvl + FarAhead;

    /// <summary>
    /// The joke is theirs, or they are back for more, and the player strikes on: whoever has nothing left to lose flies off with that blow. The last of them can't be met yet, and so they don't wait any longer; whoever taps on wears out all but one.
    /// </summary>
    private void Withstand(CharacterState one, CharacterState hero)
    {
        if (one.IsKept && crowd.Contains(one) && (HasNothingLeft(one) && crowd.Count > LeastGetEven || WearsOut(one, hero) && crowd.Count > 1))
        {
            SendOff(one, hero, Way(hero.Object.Position, one.Object.Position, Ahead));
            return;
        }

        if (!AreBack)
        {
            if (GetsEven != Revenge.None && crowd.TrueForAll(static other => other.Keeps <= DazeKeeps))
                lasts = MathF.Min(lasts, MathF.Max(Gone, SeenFor));
            StruckMeanwhile(one, hero);
            return;
        }

        Provoke();
        one.Stumble(BattleUtil.Flat(one.Object.Position - hero.Object.Position));
        if (IsNewBlow())
            DeedLine.Remind();
    }

    /// <summary>The joke is still theirs, and it stays for what comes next: that blow does something to it all the same.</summary>
    protected virtual void StruckMeanwhile(CharacterState one, CharacterState hero) { }

    /// <summary>It has been made a fool of, and all blows ring.</summary>
    private static bool HasNothingLeft(CharacterState one) => one.Keeps <= DazeKeeps && one.IsKept;

    /// <summary>While they dance nobody else can be sent off.</summary>
    internal bool HasDancedOut => ComesBack && crowd.Count > 0 && crowd.Count <= LeastGetEven && crowd.TrueForAll(HasNothingLeft);

    private void Urge(CharacterState hero)
    {
        if (!Throws || Time.Seconds < urgesAt || !EffectBossWarn.MayAim || Nearest(crowd, hero) is not { } thrower)
            return;
        urgesAt = Time.Seconds + UrgesEvery;
        var here = hero.Object.Position;
        Rolling.Startle(thrower);
        DeedLine.Remind();
        (string Name, float Size) thing = thrower.GetComponent<ModelRenderer>() is { } looks && Spill.ThingOf(looks, ThingWide) is var (own, size) ? (own.Name, size) : ("plain_rock", ThingWide);
        var mark = AimAt(hero, thrower, here, RedFor, static _ => { }, new Vector2(UrgeWide), costs: StoryRules.WavesBite ? UrgeCosts : UrgeCostsFirst);
        Falling.Begin(SceneBaseManager.instance!.Object, thing.Name, thing.Size, here, hangs: RedFor - Falling.Seconds, from: thrower.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(thrower.Object))
            .GoesWith(mark);
    }
}
