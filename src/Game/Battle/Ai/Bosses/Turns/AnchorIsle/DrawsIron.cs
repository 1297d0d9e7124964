using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The magnet that has caught him is his now: he wears it. So all iron comes to him by itself, and faster than he likes: whoever strikes an anchor loose has it fly at his head. The last one
/// belongs to a ship, and the ship comes along. It stays where it lands, upright, to the end: that is what ballast is for.
/// </summary>
internal sealed class DrawsIron(Boss_AI mind, CharacterState guest, BossActNode act) : GathersIron(mind, guest, act)
{
    /// <summary>He stands in their midst, and the ship lies behind them, on the side on which the hero isn't.</summary>
    private static readonly Vector2[] Places = [new(-0.9f, -2), new(-0.9f, 2)];
    private static readonly Vector2 ShipsPlace = new(1.3f, 2.9f);
    private const float Back = 0.5f;

    /// <summary>From so near one strikes something loose, or with a bow.</summary>
    private const float Reach = 1.8f, Shoots = 4.5f;

    private const float Flies = 0.5f, High = 0.9f, Turns = 900, Begins = 1.2f, BuriedSeconds = 6;

    /// <summary>The ship gives way, sails through the air, and stands on his head.</summary>
    private const float Strains = 0.7f, Sails = 0.8f, SailsHigh = 1.5f, Pitches = 22, ShipSize = 0.85f, MagnetSize = 0.85f, OnHead = 0.78f, Above = 1.3f;

    private SceneObject magnet = null!, ship = null!;
    private ModelRenderer? flying;
    private Vector3 from;
    private float flewAt, struckAt;
    private bool hasLanded;

    protected override string? Tip => struckAt > 0 ? null : Loose.Count > 0 ? "TurnDrawsIron" : "TurnDrawsShip";

    public override (float Done, int All) Progress => (Aboard + (struckAt > 0 ? 1 : 0), Places.Length + 1);

    protected override float Waits => struckAt > 0 ? 30 : 20;

    protected override bool IsDone => hasLanded;

    protected override bool StaysOnHim => true;

    public override bool TakesBlows => struckAt == 0;

    public override float RoomAbove => Above;

    public override SceneObject? Beckons => struckAt > 0 || IsNear ? null : Ring;

    private SceneObject Next => Loose.Count > 0 && CharacterManager.Steered is { } hero ? Nearest(hero.Object.Position).Object : ship;

    private bool IsNear => CharacterManager.Steered is { } hero && Between(Next.Position, hero.Object.Position) < (hero.IsShooter ? Shoots : Reach);

    public override void Begin()
    {
        if (CharacterManager.IsSteered)
            Mind.Move(Beyond(Back));
        base.Begin();
        Stand(Places);
        magnet = Show("great_magnet", Guest.Object.Position, MagnetSize);
        Stuck.On(Guest, Bone.Chest, magnet, new Vector3(0, Half * 0.85f, 0));
        var side = Vector3.Dot(HerosSide, Maths.RightOf(IntoPicture)) > 0 ? -1 : 1;
        ship = Show("lonely_ship", Beyond(ShipsPlace.X, ShipsPlace.Y * side), ShipSize);
        ship.LookAt(ship.Position - IntoPicture);
    }

    public override void Play()
    {
        base.Play();
        if (flying != null)
            Fly(flying);
        if (struckAt > 0)
        {
            Sail(Time.Seconds - struckAt);
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Lead(Next);
        if (StrikesAnew(hero) && flying == null && Since > Begins && IsNear)
            Loosen(hero);
    }

    public override void End()
    {
        base.End();
        magnet.Alive()?.Destroy();
        if (!hasLanded)
        {
            ship.Destroy();
            flying.Alive()?.Object.Destroy(); // on its way to him
            LetGo();
            Boast("BallastAboard", WordsSeconds);
            return;
        }

        Mind.Wears = Above;
        Mind.Outwit("outwitted", BuriedSeconds);
    }

    private void Loosen(CharacterState hero)
    {
        Rolling.Dust(Next.Position);
        FightSounds.Tell("haul", hero);
        if (Loose.Count == 0)
        {
            (struckAt, from) = (Time.Seconds, ship.Position);
            Ring.Active = false;
            Say("IronComes3", Strains + Sails);
            return;
        }

        flying = Nearest(hero.Object.Position);
        (from, flewAt) = (flying.Object.Position, Time.Seconds);
        Loose.Remove(flying);
        flying.Play("run");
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

    private void Sail(float since)
    {
        FaceUs();
        var us = Maths.Turn(Maths.Bearing(-IntoPicture), Vector3.UnitY);
        if (since < Strains)
        {
            ship.Rotation = us * Maths.Turn(Pitches * since / Strains * MathF.Sin(Time.Seconds * 30) * 0.3f, Vector3.UnitZ);
            return;
        }

        var gone = Math.Min(1, (since - Strains) / Sails);
        var head = Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * (0.5f + OnHead / 2));
        ship.Position = Maths.Arc(from, head, SailsHigh, gone);
        ship.Rotation = us * Maths.Turn(Pitches * MathF.Sin(gone * MathF.Tau), Vector3.UnitZ);
        if (gone < 1)
            return;
        hasLanded = true;
        Keep(ship, new Vector3(0, Half * OnHead, 0), default);
        Rolling.Dust(Guest.Object.Position);
        FightSounds.Tell("cannon", Guest);
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(5);
    }
}
