using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Now they have holes, and look out of them in turn. Each blow on the head is one less, and after some the others have had enough: they pop out like corks.</summary>
internal sealed class PeeksOut : CrowdAct
{
    private const int Row = 3, Few = 3, Wanted = 3;

    /// <summary>So long the same ones look out, and so fast they are up or down.</summary>
    private const float Peeks = 1.25f, Pace = 5;

    /// <summary>Less of them than this can't be struck, and so much still sticks in the hole.</summary>
    private const float Low = 0.35f, Deep = 0.25f;

    private const float Gap = 1.8f, Tall = 1.75f, HoleSize = 0.95f, FlatSeconds = 0.5f, SaysEvery = 2.2f;

    /// <summary>They pop out one after another, so high and for so long.</summary>
    private const float Next = 0.12f, PopsHigh = 1.7f, PopSeconds = 0.8f, Turns = 1;

    private readonly List<Mole> moles = [];
    private int hits;

    protected override SceneObject? Goal => Beside(Nearest(Up));

    protected override string Tip => "HitWhoPeeks";

    public override (float Done, int All) Progress => (hits, Wanted);

    protected override int Least => 1;

    public override int AtMost => 6;

    private IEnumerable<CharacterState> Up => moles.Where(static mole => mole.High > Low).Select(static mole => mole.One);

    protected override void Begin()
    {
        var (middle, ahead) = (Middle, Ahead);
        Grow(Crowd, Tall);
        foreach (var (n, one) in Crowd.Index())
        {
            Put(one, middle + InRanks(n, Row, Gap, ahead));
            moles.Add(new Mole(one, Show("dug_hole", one.Object.Position, HoleSize)));
        }
    }

    protected override void Play(CharacterState hero)
    {
        var turn = (int)(Time.Seconds / Peeks);
        for (var n = 0; n < moles.Count; n++)
        {
            var mole = moles[n];
            if (mole.One.Alive() is not { isDie: false } one || mole.IsHit)
                continue;
            // Three of nine at a time, no two of them in one row.
            var isUp = Crowd.Count <= Few || (n / Row + n % Row + turn) % Row == 0;
            mole.High = Maths.MoveTowards(mole.High, isUp ? 1 : 0, Pace * Time.Delta);
            var isHidden = mole.High < Low;
            one.SetOutOfReach(isHidden);
            one.Pose(one.Object.Forward, 1, -ThirdCamera.HeightOf(one.Object) * Maths.Lerp(1.1f, Deep, mole.High));
            one.pm?.RotateTo(hero.Object.Position);
        }

        if (Speaks(SaysEvery))
            Say(Up.MaxBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position)), "OverHere" + Spoken % 3, 1.3f);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (moles.Find(mole => mole.One == one) is not { IsHit: false, High: > Low } hit)
            return;
        hit.IsHit = true;
        one.Pose(one.Object.Forward, 0, 0);
        Squashed.Begin(one, FlatSeconds);
        Rolling.Dust(one.Object.Position);
        FightSounds.Tell("bump", one);
        one.CallLater(() => Calm(one, hero), FlatSeconds);
        if (++hits == Wanted)
            PopOut(hero);
    }

    private void PopOut(CharacterState hero)
    {
        var left = moles.Where(static mole => !mole.IsHit && mole.One.IsStanding()).ToArray();
        Decide(FlatSeconds + left.Length * Next + PopSeconds);
        foreach (var (n, mole) in left.Index())
        {
            var one = mole.One;
            one.CallLater(() =>
            {
                Rolling.Dust(one.Object.Position);
                FightSounds.Tell("spring", one);
                if (n == 0)
                    Say(one, "HadEnoughOfPeeking", PopSeconds + left.Length * Next);
                Lofted.Begin(one, default, PopsHigh, PopSeconds, Turns, () => Calm(one, hero));
            }, FlatSeconds + n * Next);
        }
    }

    protected override void OnEnd()
    {
        foreach (var mole in moles)
        {
            if (mole.One.Alive() is not { isDie: false } one)
                continue;
            one.SetOutOfReach(false);
            one.Pose(one.Object.Forward, 0, 0);
        }
    }

    private sealed class Mole(CharacterState one, SceneObject hole)
    {
        public CharacterState One => one;

        public SceneObject Hole => hole;

        /// <summary>1 looks out, 0 is out of sight.</summary>
        public float High { get; set; }

        public bool IsHit { get; set; }
    }
}
