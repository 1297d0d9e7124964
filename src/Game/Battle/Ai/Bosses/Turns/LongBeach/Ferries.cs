using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The tide is there, and he is a pier again: he wants people on him. One hops on, sails him to one's friends, and with everybody aboard he dives, comes up again with all of them, has never been happier, and has
/// nothing left to fight for.
/// </summary>
/// <param name="tide">In which he floats already.</param>
/// <param name="shell">Which has brought it: it stands there again for whoever needs one more.</param>
internal sealed class Ferries(Boss_AI mind, CharacterState guest, BossActNode act, Tide tide, SceneObject? shell) : Riddle(mind, guest, act)
{
    /// <summary>Friends wait on the shore at either side, so far beyond the rim; he keeps so far within it. So near one has to come to them, or to him.</summary>
    private const int Shores = 2;
    public const float Ashore = 0.1f;
    private const float Draught = 0.5f, Near = 1.2f, Boards = 1.5f;

    /// <summary>His back, as a share of his height, and where the others stand on it: whoever sails him behind his face.</summary>
    private const float Back = 0.62f, Apart = 0.55f, BehindFace = 0.12f;

    /// <summary>He swims as fast as heroes run in a fight, and turns slowly.</summary>
    private const float Swims = 1.1f, Turns = 5;

    /// <summary>With everybody aboard: so long he still holds, so long he is under, and so deep he goes.</summary>
    private const float HoldsSeconds = 0.5f, DiveSeconds = 1.5f, Deep = 0.9f;

    private const string Splash = "Effect/Prefabs/Monster/overboard";

    /// <summary>Whoever doesn't move for so long has a rock come down on them, which one sails away from: it costs this share of all health.</summary>
    private const float Idles = 4, RockSize = 0.8f, RockCosts = 0.12f;

    private const float RingSize = 2.2f, RoundHim = 3.6f, OverWater = 0.3f, WordsSeconds = 2;

    /// <summary>He stays in it until one sees his end: the world holds its breath by then.</summary>
    private const float StaysSeconds = 0.25f;

    private readonly string[] words = TI18N.GetLang("FerriesWords").Split('|');
    private readonly List<CharacterState> waiting = [], aboard = [];
    private readonly List<SceneObject> stops = [];
    private readonly List<Vector3> shores = [];
    private Vector3 heading;
    private SceneObject? boards;
    private float fullAt, calledAt, thrownAt;

    protected override string? Tip => aboard.Count == 0 ? "TurnHopOn" : "TurnFerries";

    public override bool Works => aboard.Count > 0 || Since > Tide.RisesFor;

    public override bool IsFelt => true;

    public override (float Done, int All) Progress => aboard.Count == 0 ? default : (Shores - shores.Count, Shores);

    protected override float Waits => 40;

    protected override bool IsDone => fullAt > 0 && Time.Seconds >= fullAt + HoldsSeconds + DiveSeconds;

    public override bool Carries(SceneObject who) => aboard.Count > 0 && (who == Guest.Object || aboard.Exists(one => one.Object == who));

    /// <summary>Whoever presses a key beside him hops on.</summary>
    public override bool IsInVain(CharacterState hero) => aboard.Count > 0;

    public override float? HeroesPace => aboard.Count > 0 ? Swims : null;

    public override SceneObject? Beckons => aboard.Count == 0 ? Guest.Object : CharacterManager.Steered is { } hero ? stops.MinBy(stop => Between(stop.Position, hero.Object.Position)) : null;

    private float Height => ThirdCamera.HeightOf(Guest.Object);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        heading = HerosSide;
        Mind.PutUp(Middle);
        Say("FerriesHopOn", 2 * WordsSeconds);
        calledAt = Time.Seconds;
        boards = Show(Signs.Thing, Middle + Vector3.UnitY * OverWater, RoundHim); // one sees it around him
        waiting.AddRange(Friends);
        var far = HerosSide * (Tide.Rim + Ashore);
        if (waiting is [var first, ..] && Vector3.Dot(first.Object.Position - Middle, far) > 0)
            waiting.Reverse(); // nobody has to cross over
        foreach (var place in (Vector3[])[Ground(Middle - far, 1, Middle), Ground(Middle + far, 1, Middle)])
        {
            shores.Add(place);
            stops.Add(Show(Signs.Thing, place + Vector3.UnitY * OverWater, RingSize));
            stops[^1].Active = false; // first one hops on
        }
    }

    public override void Play()
    {
        tide.Rise();
        for (var n = 0; n < waiting.Count; n++)
        {
            Await(waiting[n], shores[Math.Min(n, shores.Count - 1)]);
            if (n < stops.Count)
                stops[n].Position = waiting[n].Object.Position + Vector3.UnitY * OverWater; // around whoever waits there
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (fullAt == 0 && Since > Tide.RisesFor && Time.Seconds > Math.Max(Math.Max(calledAt, thrownAt), InOwnTime(CharacterManager.SteppedAt)) + Idles)
        {
            thrownAt = Time.Seconds;
            ComeBackAt(hero, RockCosts * hero.maxHp, "plain_rock", RockSize);
        }

        if (aboard.Count == 0)
        {
            tide.Float(Guest);
            if (Since > Tide.RisesFor && BattleUtil.ReachPos(hero.Object.Position, Guest.Object.Position, Boards) && HopsOn)
            {
                HopTo(hero, Guest.Object.Position);
                boards.Alive()?.Destroy();
                stops.ForEach(static stop => stop.Active = true);
                Board(hero);
            }

            return;
        }

        Sail(hero);
        if (stops.FindIndex(stop => BattleUtil.ReachPos(hero.Object.Position, stop.Position, Near)) is >= 0 and var reached)
            TakeOn(reached);
    }

    public override void End()
    {
        base.End();
        ComeBack();
        if (IsDone)
            Bang.At(Guest.Object.Position, 2, Splash);
        else
            aboard.ForEach(Tide.PutAshore);
        boards.Alive()?.Destroy();
        stops.ForEach(static stop => stop.Destroy());
        Mind.Move(Guest.Object.Position);
        if (IsDone && CharacterManager.Steered is { } hero)
        {
            tide.Ebb(StaysSeconds);
            Mind.GoContent(hero);
            return;
        }

        shell.Alive()?.Active = true;
        tide.Ebb(0);
        Mind.Speak(words[^1], WordsSeconds);
        Mind.Gloat(WordsSeconds);
    }

    /// <summary>Nobody is taken along who only stands there: any step beside him will do, and any blow since he has called.</summary>
    private bool HopsOn => InOwnTime(FightTouch.SwungAt) > calledAt || FightTouch.HeldFor > 0 || EasyTouchMove.instance.Alive() is { isPress: true };

    private void Board(CharacterState one)
    {
        aboard.Add(one);
        CostPlainly(Guest.hpPercent / (Shores + 3 - aboard.Count)); // the last of it goes with him
        FightSounds.Tell("bump", Guest);
        ThirdCamera.Shake(1);
        Mind.Speak(words[Math.Min(aboard.Count, words.Length - 1) - 1], WordsSeconds);
    }

    /// <summary>Whichever shore one comes to first.</summary>
    private void TakeOn(int stop)
    {
        stops[stop].Destroy();
        stops.RemoveAt(stop);
        shores.RemoveAt(stop);
        if (stop < waiting.Count)
        {
            Board(waiting[stop]);
            waiting.RemoveAt(stop);
        }

        if (stops.Count > 0)
            return;
        fullAt = Time.Seconds;
        FightSounds.Say("big-one");
    }

    /// <summary>He goes where the hero on his back wants to, and they stand one behind the other.</summary>
    private void Sail(CharacterState hero)
    {
        if (BattleUtil.Flat(hero.Object.Position - Middle) is var off && off.Length() is var far && far > Tide.Rim - Draught)
            hero.pm!.FastMove(off / far * (Tide.Rim - Draught - far), false);
        var here = hero.Object.Position;
        if (BattleUtil.Flat(here - Guest.Object.Position) is var way && way.Length() > 0.01f)
            heading = Vector3.Normalize(Vector3.Lerp(heading, Vector3.Normalize(way), Math.Min(1, Turns * Time.Delta)) + way * 0.01f);
        heading = FromTheSide(heading); // he swims sideways and backwards, too, and one sees how he likes it
        Guest.Object.Position = here + heading * BehindFace;
        Guest.Object.LookAt(here + heading);
        var sinks = fullAt == 0 ? 0 : -Deep * MathF.Sin(MathF.PI * Math.Clamp((Time.Seconds - fullAt - HoldsSeconds) / DiveSeconds, 0, 1));
        tide.Float(Guest, sinks);
        for (var n = 0; n < aboard.Count; n++)
        {
            var one = aboard[n];
            if (n > 0)
                one.Object.Position = here - (heading + Maths.RightOf(heading) * (n == 1 ? 1 : -1)) * (Apart * 0.7f);
            tide.Carry(one, Height * (Back - Tide.Draught) + sinks);
            Repeat(one.Object, "span");
        }
    }
}
