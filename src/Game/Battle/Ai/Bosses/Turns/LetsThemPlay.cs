using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>His people come in the midst of his fight, and he steps back and looks on. What becomes of them costs him something, too.</summary>
internal sealed class LetsThemPlay(Boss_AI mind, CharacterState guest, BossActNode act, CrowdAct crowd, int who, int count, string calls) : BossTurn(mind, guest, act)
{
    /// <summary>He stands so far beyond the middle of his floor, and they before it, in rows of so many.</summary>
    private const float Back = 2.9f, Before = 0.8f, Gap = 1;
    private const int Row = 4;

    /// <summary>What they are to him, as shares of his level and health, and what he loses with them.</summary>
    private const float Level = 0.4f, Bears = 0.03f, Costs = 0.08f;

    private const float WordsSeconds = 2.4f, StepsBackAfter = 1;

    private readonly List<CharacterState> people = [];
    private bool isPlaying, hasSteppedBack;

    protected override bool IsDone => isPlaying && crowd.IsOver;

    public override bool IsAnswered => crowd.IsWon;

    public override float? HeroesPace => 1;

    public override bool ShowsFace => true;

    public override void Begin()
    {
        base.Begin();
        Say(calls, WordsSeconds);
        Mind.Summon(who, count, MathF.Max(1, Guest.CharData!.lvl * Level), Bears, PlaceOf, Greet);
    }

    public override void Play()
    {
        if (!hasSteppedBack && Since > StepsBackAfter)
        {
            hasSteppedBack = true; // until then one sees who calls them
            Mind.Move(Beyond(Back));
        }

        if (isPlaying || people.Count < count)
            return;
        isPlaying = true;
        SceneBaseManager.instance!.LetPlay(crowd, people);
    }

    public override void End()
    {
        base.End();
        crowd.End();
        foreach (var one in people)
        {
            if (one.IsStanding())
                one.GetComponent<Monster_AI>()?.StopMonsterAI();
        }

        if (!crowd.IsWon || CharacterManager.Steered is not { } hero || Guest.isDie)
            return;
        Guest.Paced = 1;
        Rolling.Startle(Guest);
        Guest.Hp((int)(Costs * Guest.maxHp), HUDType.Crit, true, hero, false);
    }

    private void Greet(CharacterState one)
    {
        people.Add(one);
        crowd.Greet(one);
    }

    private Vector3 PlaceOf(int n) => Ground(Beyond(-Before) + (Maths.RightOf(IntoPicture) * (n % Row - (Row - 1) / 2f) + IntoPicture * (n / Row)) * Gap, 1, Mind.MiddleOfFloor);
}
