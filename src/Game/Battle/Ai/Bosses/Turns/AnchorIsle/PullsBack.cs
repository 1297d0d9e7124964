using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He has been pulled out by his chain, and now it is his turn to pull. Whoever runs from him drags him along on his heels, until he hangs in the chain with all his weight; and whoever stands
/// still then lets go of it, and he tumbles head over heels. Whoever holds on is pulled to him.
/// </summary>
internal sealed class PullsBack(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Links = 9;

    /// <summary>How long his chain is, how far it hangs, and where their hands are.</summary>
    private const float Long = 2.2f, Slack = 0.7f, Hands = 0.45f, Shoulder = 0.62f;

    /// <summary>So long one pulls until he hangs in it, how fast he slides along, how often that raises dust, and how far he leans back by then, in turns. Until one runs he draws them nearer, so fast and so near.</summary>
    private const float TautSeconds = 1.3f, Slides = 0.9f, Dusty = 0.3f, Leans = 0.13f, Trembles = 0.012f, Draws = 0.8f, Nearest = 1.3f;

    /// <summary>Between two steps one still pulls. Who stands still for so long has let go. Who holds on for so long is with him in no time.</summary>
    private const float Step = 0.1f, LetsGo = 0.25f, Patience = 2.6f, YankSeconds = 0.3f, Strains = 0.6f;

    private const float FlySeconds = 1.2f, High = 1.7f, Lands = 3, Turns = 2.25f, LiesSeconds = 5, Reads = 1.2f, WordsSeconds = 1.8f;

    private SceneObject goal = null!;
    private Tether chain = null!;
    private Vector3 outwards, place;
    private float strain, pulledAt, tautAt, yankedAt, flewAt, dustAt;

    protected override string Tip => tautAt > 0 ? "TurnLetGo" : "TurnTugOfWar";

    public override (float Done, int All) Progress => (tautAt > 0 ? 0 : strain / TautSeconds, tautAt > 0 ? 0 : 1);

    public override bool ShowsFace => flewAt == 0;

    /// <summary>Now whoever stands still has the answer.</summary>
    public override bool IsWatching => tautAt > 0 && flewAt == 0;

    protected override float Waits => 20;

    protected override bool IsDone => flewAt > 0 && Time.Seconds > flewAt + FlySeconds;

    public override SceneObject? Beckons => tautAt > 0 ? null : goal;

    public override float? HeroesPace => Strains;

    public override void Begin()
    {
        base.Begin();
        place = Middle = Mind.MiddleOfFloor;
        outwards = HerosSide;
        Mind.PutUp(Middle);
        goal = Goal(Middle + outwards * (Long + 1));
        chain = new Tether(Guest.Object.Parent!, "chain_links", Links);
        FightSounds.Tell("haul", Guest);
    }

    public override void Play()
    {
        if (flewAt > 0)
        {
            Fling(place, Landing, High, Turns, Math.Min(1, (Time.Seconds - flewAt) / FlySeconds));
            return;
        }

        StandBack();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Pull(hero);
        Guest.Object.Position = place;
        Guest.Object.LookAt(place + outwards);
        var tired = Math.Min(1, strain / TautSeconds);
        Mind.Roll(-outwards, Leans * tired + (tautAt > 0 ? Trembles * MathF.Sin(Since * 30) : 0));
        chain.Span(place + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * Shoulder) - outwards * tired / 2, hero.Object.Position + Vector3.UnitY * Hands, Slack * (1 - tired), Middle.Y);
    }

    public override void End()
    {
        base.End();
        ComeBack();
        goal.Destroy();
        chain.LetGo();
        Mind.Move(IsDone ? Landing : Middle);
        if (!IsDone)
        {
            Boast("NobodyLiftsMe", WordsSeconds);
            return;
        }

        Rolling.Dust(Guest.Object.Position);
        Say("SoThatsLettingGo", 2 * WordsSeconds);
        Mind.Outwit("headlong", LiesSeconds, -outwards, Turns);
    }

    private Vector3 Landing => Ground(place - outwards * Lands, 2, Middle);

    private void Pull(CharacterState hero)
    {
        var off = BattleUtil.Flat(hero.Object.Position - place);
        var far = off.Length();
        outwards = far > 0.1f ? off / far : outwards;
        goal.Position = place + outwards * (Long + 1);
        if (Time.Seconds < yankedAt + YankSeconds)
        {
            place = Vector3.Lerp(place, Middle, Math.Min(1, Time.Delta / YankSeconds));
            hero.pm!.FastMove(-outwards * ((Long - Nearest) * Time.Delta / YankSeconds), false);
            return;
        }

        const float least = 0.002f;
        if (far > Long + least)
        {
            hero.pm!.FastMove(-outwards * (far - Long), false);
            pulledAt = Time.Seconds;
        }

        if (tautAt == 0 && Time.Seconds < pulledAt + Step)
        {
            Drag();
        }
        else if (tautAt == 0 && Since > Reads && far > Nearest && hero.mCurSkillStatus != SkillStatus.run && Time.Seconds > pulledAt + LetsGo)
        {
            hero.pm!.FastMove(-outwards * (Draws * Time.Delta), false);
            strain = Math.Max(0, strain - Time.Delta);
        }

        if (tautAt == 0 && strain > TautSeconds)
        {
            tautAt = Time.Seconds;
            FightSounds.Tell("haul", Guest);
            Say("HePullsBack", WordsSeconds);
        }
        else if (tautAt > 0 && Time.Seconds > pulledAt + LetsGo)
        {
            LetGo();
        }
        else if (tautAt > 0 && Time.Seconds > tautAt + Patience)
        {
            (yankedAt, tautAt, strain) = (Time.Seconds, 0, 0);
            FightSounds.Tell("bowled", hero);
            Say("HeHolds1", WordsSeconds);
        }
    }

    /// <summary>He slides along on his heels.</summary>
    private void Drag()
    {
        strain += Time.Delta;
        place += outwards * (Slides * Time.Delta);
        if (Since < dustAt)
            return;
        dustAt = Since + Dusty;
        Rolling.Dust(place);
    }

    private void LetGo()
    {
        flewAt = Time.Seconds;
        chain.LetGo();
        ThirdCamera.instance.Alive()?.DoShake(3);
        Rolling.Dust(place);
        FightSounds.Say("big-one");
    }
}
