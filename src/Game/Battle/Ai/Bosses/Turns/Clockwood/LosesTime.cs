using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Left, middle, right: he beats time, and everybody has to dance. But whoever dances sets the pace, and a metronome can't go any faster than he can.</summary>
internal sealed class LosesTime(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Steps = 8;

    /// <summary>He stands behind what is guarded, and one dances before it: so far to each side, so near the place that shines.</summary>
    private const float Behind = 2.1f, Before = 1.5f, Aside = 1.5f, Near = 0.7f, RingSize = 1.3f, OverFloor = 0.05f;

    /// <summary>How far he leans, and how fast he swings back.</summary>
    private const float Leans = 0.05f, More = 0.006f, Swings = 9;

    private const float Begins = 0.8f, WordsSeconds = 1.5f, TipsSeconds = 0.8f, High = 0.5f, Falls = 0.8f, OnHisSide = 0.25f, LiesSeconds = 5;

    /// <summary>Where the next step goes: left, middle, right, and back.</summary>
    private static readonly int[] Ways = [-1, 0, 1, 0];

    private readonly string[] words = TI18N.GetLang("DanceWords").Split('|');
    private SceneObject ring = null!;
    private Vector3 floor, right, from;
    private float lean, fellAt;
    private int danced;

    protected override string Tip => "TurnLosesTime";

    public override SceneObject? Beckons => fellAt > 0 ? null : ring;

    public override (float Done, int All) Progress => (danced, Steps);

    protected override float Waits => 15;

    protected override bool IsDone => fellAt > 0 && Time.Seconds > fellAt + TipsSeconds;

    private Vector3 Next => floor + right * (Ways[danced % Ways.Length] * Aside) + Vector3.UnitY * OverFloor;

    public override void Begin()
    {
        base.Begin();
        var way = IntoPicture;
        Middle = Mind.Place;
        right = Maths.RightOf(way);
        floor = Ground(Middle - way * Before, 1, Middle);
        Mind.PutUp(Middle + way * Behind);
        Guest.Object.FaceTo(Middle);
        ring = ShowRing(Next, RingSize);
    }

    public override void Play()
    {
        if (fellAt > 0)
        {
            Fling(from, from + right * Falls, High, 1 + OnHisSide, Math.Min(1, (Time.Seconds - fellAt) / TipsSeconds));
            return;
        }

        lean += (Ways[danced % Ways.Length] * (Leans + More * danced) - lean) * Math.Min(1, Swings * Time.Delta);
        Mind.Roll(right, lean);
        if (Since > Begins && CharacterManager.Steered is { isDie: false } hero && BattleUtil.ReachPos(hero.Object.Position, ring.Position, Near))
            Step();
    }

    public override void End()
    {
        base.End();
        ring.Destroy();
        Mind.Move(Ground(Guest.Object.Position, Behind, Middle));
        if (IsDone)
            Mind.Outwit(null, LiesSeconds, right, OnHisSide);
        else if (CharacterManager.IsSteered)
            Mind.Speak(words[^1], WordsSeconds);
    }

    private void Step()
    {
        danced++;
        ring.Position = Next;
        FightSounds.Tell("bump", Guest);
        foreach (var friend in Friends)
            friend.GetComponent<ModelRenderer>().Alive()?.Act("wave", isQuick: true);
        if (danced % 2 == 0)
            Mind.Speak(words[danced / 2 - 1], danced == Steps ? 2 * WordsSeconds : WordsSeconds);
        if (danced < Steps)
            return;
        (fellAt, from) = (Time.Seconds, Guest.Object.Position);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(2);
    }
}
