using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He has dug himself in, and holds. Whoever takes the end of his chain and walks away from him pulls; with each heave he comes up a little and more friends take hold,
/// until he flies out like a cork. The second time he has learned from it: PullsBack.
/// </summary>
internal sealed class DigsIn(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Heaves = 3, Links = 9;

    /// <summary>How deep he sits, how far from him the end of his chain lies, and how long it is.</summary>
    private const float Deep = 0.75f, Lies = 1.9f, Long = 2.5f, Near = 0.75f;

    /// <summary>So long one pulls for each heave, and so far he drags everybody back after it.</summary>
    private const float HeaveSeconds = 0.8f, Back = 0.7f, BackSeconds = 0.3f;

    private const float Strains = 0.6f, Slack = 0.7f, Hands = 0.45f, Apart = 0.62f, Joins = 5;

    /// <summary>Out he goes, so high, and comes down on his head so far before his hole.</summary>
    private const float FlySeconds = 1.1f, High = 1.9f, Lands = 1.1f, LiesSeconds = 3.5f;

    private const float WordsSeconds = 1.8f, Reads = 1.4f, Turns = 1.5f;

    private readonly List<CharacterState> friends = [];
    private SceneObject goal = null!, ring = null!, hole = null!;
    private Tether chain = null!;
    private Vector3 outwards;
    private float strain, backUntil, flewAt, rises;
    private int heaves;
    private bool isHeld, hasLanded;

    public override (float Done, int All) Progress => (heaves, Heaves);

    public override bool ShowsFace => flewAt == 0;

    protected override float Waits => 16;

    protected override float Glance => 10;

    protected override bool IsDone => hasLanded;

    public override float? HeroesPace => isHeld && heaves < Heaves ? Strains : null;

    public override SceneObject? Beckons => heaves < Heaves ? goal : null;

    private float Height => ThirdCamera.HeightOf(Guest.Object);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        outwards = HerosSide;
        Mind.PutUp(Middle - Vector3.UnitY * Deep);
        Guest.Object.LookAt(Guest.Object.Position + outwards);
        ThirdCamera.instance.Alive()?.DoShake(2);
        FightSounds.Tell("quake", Guest);
        hole = Show("dug_hole", Middle);
        goal = Goal(Middle + outwards * Lies);
        ring = ShowRing(goal.Position);
        chain = new Tether(Guest.Object.Parent!, "chain_links", Links);
    }

    public override void Play()
    {
        rises = Maths.Lerp(rises, heaves * Deep / (Heaves + 1), Math.Min(1, 12 * Time.Delta));
        if (flewAt > 0)
        {
            Fly();
            return;
        }

        Guest.Object.Position = Middle - Vector3.UnitY * (Deep - rises);
        var top = Guest.Object.Position + Vector3.UnitY * (Height * 0.92f);
        if (CharacterManager.Steered is not { isDie: false } hero)
        {
            isHeld = false;
            Free();
            return;
        }

        if (!isHeld)
        {
            chain.Span(top, Middle + outwards * Lies, Slack, Middle.Y);
            if (Since > Reads && BattleUtil.ReachPos(hero.Object.Position, Middle + outwards * Lies, Near))
                Take(hero);
            return;
        }

        Pull(hero);
        chain.Span(top, LastHand(hero), strain > 0 ? 0 : Slack / 2, Middle.Y);
    }

    public override void End()
    {
        base.End();
        Free();
        foreach (var thing in (SceneObject[])[goal, ring, hole])
            thing.Destroy();
        chain.LetGo();
        Mind.Move(hasLanded ? Middle + outwards * Lands : Middle);
        if (hasLanded)
        {
            Rolling.Dust(Guest.Object.Position);
            Say("LetThemLift", 2 * WordsSeconds);
            Mind.Outwit("headlong", LiesSeconds, outwards, Turns);
            return;
        }

        Boast("NobodyLiftsMe", WordsSeconds);
    }

    private void Take(CharacterState hero)
    {
        isHeld = true;
        ring.Active = false;
        FightSounds.Tell("haul", hero);
        FightWords.Say(hero.Object, TI18N.GetLang("Heave"), WordsSeconds);
    }

    /// <summary>Away from him until the chain is taut, and on: that is what he feels.</summary>
    private void Pull(CharacterState hero)
    {
        var off = BattleUtil.Flat(hero.Object.Position - Middle);
        var far = off.Length();
        outwards = far > 0.1f ? off / far : outwards;
        goal.Position = Middle + outwards * (Long + 1);
        if (Time.Seconds < backUntil)
        {
            hero.pm!.FastMove(-outwards * (Back * Time.Delta / BackSeconds), false);
            strain = 0;
            return;
        }

        if (far > Long)
        {
            hero.pm!.FastMove(-outwards * (far - Long), false);
            strain += Time.Delta;
        }

        HoldOn(hero);
        if (strain > HeaveSeconds)
            Heave();
    }

    private void Heave()
    {
        heaves++;
        strain = 0;
        ThirdCamera.instance.Alive()?.DoShake(heaves);
        Rolling.Dust(Middle);
        FightSounds.Tell(heaves < Heaves ? "haul" : "shield-breaks", Guest);
        if (heaves == Heaves)
        {
            flewAt = Time.Seconds;
            Free();
            chain.LetGo();
            FightSounds.Say("big-one");
            return;
        }

        backUntil = Time.Seconds + BackSeconds;
        Say("HeHolds" + heaves, WordsSeconds);
        if (Friends.FirstOrDefault(friend => !friends.Contains(friend)) is not { } next)
            return;
        friends.Add(next);
        Rest(next, true);
    }

    /// <summary>Friends stand on the chain behind the hero, one after the other.</summary>
    private void HoldOn(CharacterState hero)
    {
        for (var n = 0; n < friends.Count; n++)
        {
            var friend = friends[n];
            var place = hero.Object.Position + outwards * (Apart * (n + 1));
            friend.pm!.FastMove(BattleUtil.Flat(place - friend.Object.Position) * Math.Min(1, Joins * Time.Delta), false);
            friend.Object.LookAt(Middle with { Y = friend.Object.Position.Y });
            if (friend.GetComponent<ModelRenderer>() is { IsActing: false } body)
                body.Act("take");
        }
    }

    private Vector3 LastHand(CharacterState hero) => (friends.Count > 0 ? friends[^1] : hero).Object.Position + Vector3.UnitY * Hands;

    private void Fly()
    {
        var gone = Math.Min(1, (Time.Seconds - flewAt) / FlySeconds);
        Fling(Middle, Middle + outwards * Lands, High, Turns, gone);
        hasLanded = gone >= 1;
    }

    private void Free()
    {
        friends.ForEach(static friend => Rest(friend, false));
        friends.Clear();
    }
}
