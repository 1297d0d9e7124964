using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The magnet that has caught him is his now: he wears it. So all iron comes to him by itself, and faster than he likes: whoever tugs an anchor out of the ground has it fly at his head.
/// </summary>
internal sealed class DrawsIron(Boss_AI mind, CharacterState guest, BossActNode act) : GathersIron(mind, guest, act)
{
    /// <summary>They stand as far from each other as his floor allows.</summary>
    private static readonly Vector2[] Places = [new(-1.1f, -3), new(2.6f, 0), new(-1.1f, 3)];

    private const float Touch = 0.85f, Flies = 0.6f, High = 0.9f, Turns = 900, Begins = 1.8f, Pause = 1.2f, BuriedSeconds = 6;

    private SceneObject magnet = null!;
    private ModelRenderer? flying;
    private Vector3 from;
    private float flewAt;

    protected override string? Tip => "TurnDrawsIron";

    public override (float Done, int All) Progress => (Aboard, Places.Length);

    protected override float Waits => 16;

    protected override bool IsDone => Aboard == Places.Length;

    public override SceneObject? Beckons => Loose.Count > 0 ? Ring : null;

    public override void Begin()
    {
        base.Begin();
        Stand(Places);
        magnet = Show("great_magnet", Guest.Object.Position, 0.85f);
        Stuck.On(Guest, Bone.Chest, magnet, new Vector3(0, Half * 0.85f, 0));
    }

    public override void Play()
    {
        base.Play();
        if (flying != null)
            Fly(flying);
        if (CharacterManager.Steered is not { isDie: false } hero || Loose.Count == 0)
            return;
        var next = Nearest(hero.Object.Position);
        Lead(next.Object);
        if (flying == null && Since > Begins && Between(next.Object.Position, hero.Object.Position) < Touch)
            Tug(next, hero);
        if (Since > 2 * Begins && MayRoll(Pause))
            RollOn();
    }

    public override void End()
    {
        base.End();
        if (!IsDone)
        {
            Leave();
            Boast("BallastAboard", WordsSeconds);
            return;
        }

        FaceUs();
        Mind.Outwit("outwitted", BuriedSeconds);
        Mind.AfterRest(Leave);
    }

    private void Tug(ModelRenderer anchor, CharacterState hero)
    {
        (flying, from, flewAt) = (anchor, anchor.Object.Position, Time.Seconds);
        Loose.Remove(anchor);
        Rolling.Dust(from);
        FightSounds.Tell("haul", hero);
        anchor.Play("run");
    }

    private void Fly(ModelRenderer anchor)
    {
        var gone = (Time.Seconds - flewAt) / Flies;
        anchor.Object.Position = Maths.Arc(from, Guest.Object.Position, High, Math.Min(1, gone));
        anchor.Object.Angles = new Vector3(Time.Seconds * Turns, Maths.Bearing(Guest.Object.Position - from), 0);
        if (gone < 1)
            return;
        flying = null;
        Stick(anchor);
        FightSounds.Tell("shield-breaks", Guest);
        Rolling.Dust(Guest.Object.Position);
        Pose("stagger");
        Say("IronComes" + Aboard, WordsSeconds);
    }

    private void Leave()
    {
        magnet.Alive()?.Destroy();
        LetGo();
    }
}
