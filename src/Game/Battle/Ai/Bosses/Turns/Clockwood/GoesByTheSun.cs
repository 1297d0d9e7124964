using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He is a shadow with nobody before him. Whoever steps into the sun has him at their heels, and he is happy; but the sun goes on, and at noon there isn't much left of a shadow.</summary>
internal sealed class GoesByTheSun(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>Where the sun comes through, in degrees from beyond the middle, and how large he is after each: ten, eleven, noon.</summary>
    private static readonly float[] Patches = [75, -75, 180], Sizes = [1.2f, 0.8f, 0.45f];

    private const float Far = 2.6f, Near = 1, PatchSize = 0.95f, OverFloor = 0.05f;

    /// <summary>A shadow keeps so far behind, and is never quite as quick.</summary>
    private const float Heels = 1.1f, Quick = 7, GrowSeconds = 0.5f;

    private const float Begins = 0.8f, WordsSeconds = 2, LiesSeconds = 5;

    private readonly string[] words = TI18N.GetLang("NoonWords").Split('|');
    private readonly Vector3 size = guest.Object.LocalScale;
    private SceneObject patch = null!;
    private Vector3 behind = -IntoPicture;
    private int hour;
    private float noon;

    public override SceneObject? Beckons => noon > 0 ? null : patch;

    public override (float Done, int All) Progress => (hour, Patches.Length);

    protected override float Waits => 16;

    protected override bool IsDone => noon > 0 && Time.Seconds > noon + GrowSeconds;

    private Vector3 Place => Around(Maths.Bearing(IntoPicture) + Patches[hour], Far) + Vector3.UnitY * OverFloor;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Guest.Object.Position);
        patch = Show("sun_patch", Place, PatchSize);
    }

    public override void Play()
    {
        StandBack();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (hour > 0)
            Follow(hero);
        if (noon == 0 && Since > Begins && BattleUtil.ReachPos(hero.Object.Position, patch.Position, Near))
            Strike();
    }

    public override void End()
    {
        base.End();
        ComeBack();
        patch.Destroy();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        if (IsDone)
        {
            Mind.Grow(Sizes[^1]);
            Mind.Outwit(null, LiesSeconds);
            return;
        }

        Guest.Object.LocalScale = size;
        if (CharacterManager.IsSteered)
            Mind.Speak(words[^1], WordsSeconds);
    }

    private void Strike()
    {
        GrowTween.Begin(Guest.Object, Guest.Object.LocalScale, size * Sizes[hour], GrowSeconds);
        Mind.Speak(words[hour], WordsSeconds);
        FightSounds.Tell("bells", Guest);
        if (++hour < Patches.Length)
        {
            patch.Position = Place;
            return;
        }

        noon = Time.Seconds;
        FightSounds.Say("big-one");
        ThirdCamera.Shake(1);
    }

    private void Follow(CharacterState hero)
    {
        var here = hero.Object.Position;
        if (BattleUtil.Flat(Guest.Object.Position - here) is var way && way.Length() > 0.1f)
            behind = Vector3.Normalize(way);
        Guest.Object.Position = Vector3.Lerp(Guest.Object.Position, here + behind * Heels, Math.Min(1, Quick * Time.Delta));
        Guest.Object.FaceTo(here);
    }
}
