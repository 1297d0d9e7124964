using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He calls for reinforcements, and all whom the player has calmed before come: for the player. While he gathers strength for his great blow each of theirs sends another one into his muzzle.
/// Once all are in he can't fire any more. He strains, and it becomes a party.
/// </summary>
internal sealed class Musters(Boss_AI mind, CharacterState guest, BossActNode act) : WindsUp(mind, guest, act)
{
    /// <summary>He stands so far beyond the middle of his floor, with all of them around him. They come so soon, and are there so much later.</summary>
    private const float Back = 2.6f, Arrive = 0.5f, AreThere = 3.4f;

    /// <summary>One jumps after the other. Each makes him so much larger, in all.</summary>
    private const float Next = 0.4f, Swells = 0.45f;

    /// <summary>So long he holds it in, and trembles; then one sees them fly.</summary>
    private const float Strains = 1.5f, Trembles = 0.018f, TremblePace = 45, Flies = 0.9f;

    /// <summary>Where his muzzle is, as shares of his height.</summary>
    private const float MuzzleHigh = 0.5f, MuzzleFar = 0.3f;

    private const float WordsSeconds = 1.8f, MarvelSeconds = 5;
    private const string Confetti = "Effect/Prefabs/Gear/band";

    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    private readonly BossActNode[] old = [.. QvDataNodeTable<BossActNode>.GetSingleton().DataNodeList!.Values.Where(row => row.level == act.level && row.who != null)];

    private OldGuests? guests;
    private float nextAt, fullAt = float.MaxValue, burstAt = float.MaxValue;
    private int jumped, stuffed;

    protected override float Seconds => AreThere + old.Length * Next + 5;

    protected override float Longest => CharacterManager.IsSteered && IsBroken ? float.MaxValue : base.Longest;

    protected override bool IsDone => Time.Seconds > burstAt + Flies;

    protected override string Tip => "TurnMusters";

    public override (float Done, int All) Progress => (stuffed, old.Length);

    private Vector3 Muzzle => Guest.Object.Position + (Vector3.UnitY * MuzzleHigh - IntoPicture * MuzzleFar) * ThirdCamera.HeightOf(Guest.Object);

    protected override float Size(float strength) => 1 + Swells * stuffed / old.Length;

    public override float RoomBeside => guests == null ? 0 : 3.6f;

    public override void Begin()
    {
        if (CharacterManager.IsSteered)
            Mind.Move(Beyond(Back)); // nobody stands behind him, and he hides nobody
        base.Begin();
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        Guest.Object.LookAt(Guest.Object.Position - IntoPicture);
        if (guests == null && Since > Arrive)
            guests = OldGuests.Gather(Guest.Object.Parent!, Guest.Object.Position, IntoPicture, old.Select(static row => row.who!));
        if (stuffed < old.Length)
        {
            base.Play();
            if (Since > AreThere && Time.Seconds > nextAt && jumped < (IsBroken ? old.Length : (int)(Taken * old.Length)))
                Send(hero);
        }
        else if (burstAt == float.MaxValue)
        {
            Strain(hero);
        }
    }

    public override void End()
    {
        base.End();
        if (burstAt == float.MaxValue)
            Burst();
        if (!IsDone || !CharacterManager.IsSteered || Guest.isDie)
            return;
        Say("BoomParty", 2 * WordsSeconds);
        Mind.Marvel(MarvelSeconds);
    }

    private void Send(CharacterState hero)
    {
        nextAt = Time.Seconds + Next;
        var row = old[jumped++];
        guests!.Jump(row.who!, () => Muzzle, jumped == old.Length, () => Swallow(hero)); // the last one is the cork
        if (row.says.Length > 0)
            guests.Speak(row.who!, row.says, WordsSeconds);
    }

    private void Swallow(CharacterState hero)
    {
        if (++stuffed == old.Length)
        {
            fullAt = Time.Seconds;
            Say("BoomStuffed", Strains);
        }

        Rolling.Dust(Muzzle);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.instance.Alive()?.DoShake(1);
    }

    private void Strain(CharacterState hero)
    {
        var share = (Time.Seconds - fullAt) / Strains;
        Resize(Size(0) + 0.1f * share);
        Dye(Hot, share);
        Mind.Roll(Maths.RightOf(IntoPicture), Trembles * share * MathF.Sin(Time.Seconds * TremblePace) + 0.0001f);
        if (share < 1)
            return;
        Burst();
        FightSounds.Tell("cannon", hero);
        FightSounds.Tell("gear-band", hero);
        Boss_AI.HoldBreath();
        ThirdCamera.instance.Alive()?.DoShake(5);
        Resize(1);
        Pose("stagger");
    }

    /// <summary>All fly back to where they stood.</summary>
    private void Burst()
    {
        burstAt = Time.Seconds;
        if (stuffed > 0)
            EffectPool.Instance.Show(Confetti, Muzzle, 2);
        guests.Alive()?.FlyHome(Muzzle, static place => EffectPool.Instance.Show(Confetti, place, 2));
    }
}
