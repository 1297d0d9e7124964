using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He calls for reinforcements, and all whom the player has calmed before come: for the player. While he gathers strength for his great blow each press sends another one into his muzzle at once, and a held key one by one,
/// from where they look out. Once all are in he is loaded, and the next blow fires him: what comes out is a party, and his end (<see cref="Spill"/>).
/// </summary>
internal sealed class Musters(Boss_AI mind, CharacterState guest, BossActNode act) : WindsUp(mind, guest, act)
{
    /// <summary>He stands beside the player's hero, on the side of his floor's middle, hardly further from whoever looks on, so that one sees into his muzzle however large he is; all of them stand behind that. They come so soon.</summary>
    private const float Aside = 2.1f, Ahead = 0.5f, Front = -1.5f, Back = 2, Behind = 0.7f, Arrive = 0.4f;

    /// <summary>All of them need room on the floor: his call sends whoever is further from its middle back there, so far aside at most.</summary>
    private const float Widest = 2.8f, Near = 0.3f;

    /// <summary>One jumps after the other, sooner for a press. Each makes him so much larger, in all.</summary>
    private const float Next = 0.6f, AtPress = 0.15f, Swells = 0.4f, Deflates = 0.35f;

    /// <summary>One sees for so long what is in his mouth, and reads for so long what to do. Then a press fires him, or the key that is still held. He can't hold it for ever himself.</summary>
    private const float Holds = 1.2f, Reads = 0.8f, Strains = 5, Trembles = 0.018f, TremblePace = 45;

    /// <summary>Where they look out of his muzzle, seen from his head: the first one in its middle, all others around them. So far those lean outwards, and so deep all stand below it.</summary>
    private const float MuzzleFar = 0.8f, Ring = 0.3f, Leans = 22, Feet = 0.26f, Nearer = 0.08f;

    /// <summary>So much of his health is left for the last blow, and so much before the first of them has jumped.</summary>
    private const float Sliver = 0.06f, ForAll = 0.3f;

    /// <summary>One reads what one of them says before another does.</summary>
    private const float WordsSeconds = 1.8f, Listens = 1;
    private const string Confetti = "Effect/Prefabs/Gear/band";

    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    private readonly BossActNode[] old = [.. QvDataNodeTable<BossActNode>.GetSingleton().DataNodeList!.Values.Where(row => row.level == act.level && row.who != null)];
    private readonly ModelRenderer body = guest.GetComponent<ModelRenderer>()!;

    private OldGuests? guests;
    private float calledAt, nextAt, saidAt, pressedAt = FightTouch.PressedAt, fullAt = float.MaxValue;
    private int jumped, stuffed;
    private bool isLit, isFired;

    /// <summary>It is the last and best of his fight: every blow sends somebody, and one sees who it is.</summary>
    protected override int All => 20;

    protected override float Seconds => 2.5f + old.Length * Next + 6;

    protected override float Longest => CharacterManager.IsSteered && IsBroken ? float.MaxValue : base.Longest;

    protected override bool IsDone => isFired;

    public override bool ComesAgain => CharacterManager.IsSteered;

    protected override string Tip => IsLoaded ? "TurnFireHim" : "TurnMusters";

    public override (float Done, int All) Progress => IsLoaded ? default : (stuffed, old.Length);

    private bool IsLoaded => Time.Seconds > fullAt + Holds;

    public override bool? WantsBlow => IsLoaded ? true : null;

    /// <summary>Blows of a key that is still held don't fell him: it is the shot that does, and his bar shows how many are still to jump.</summary>
    public override float LeftByBlows => Maths.Lerp(ForAll, Sliver, (float)stuffed / old.Length);

    protected override float Grown(float strength) => 1 + Swells * stuffed / old.Length;

    protected override float Lightness => 0.4f;

    /// <summary>Whoever is fired stays as full as he is up to the cut (<see cref="Salute"/>).</summary>
    protected override void Relax()
    {
        if (!isFired)
            Mind.SpringBack(Deflates);
    }

    public override float RoomBeside => guests == null ? 0 : 3.6f;

    public override void Begin()
    {
        if (CharacterManager.Steered is { } hero)
        {
            Mind.Fizzle(); // nobody looks at their feet now
            var way = hero.Object.Position - Mind.MiddleOfFloor;
            var (far, side) = (Math.Clamp(Vector3.Dot(way, IntoPicture), Front - Ahead, Back - Ahead), Math.Clamp(Vector3.Dot(way, Maths.RightOf(IntoPicture)), -Widest, Widest));
            Mind.Move(Beyond(far + Ahead, side > 0 ? side - Aside : side + Aside)); // nobody stands behind him, and he hides nobody
            if (Beyond(far, side) is var place && Between(hero.Object.Position, place) > Near)
                HopTo(hero, place);
        }

        base.Begin();
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        FaceUs();
        if (guests == null && Since > Arrive)
            (guests, calledAt) = (OldGuests.Gather(Guest.Object.Parent!, Guest.Object.Position + IntoPicture * Behind, IntoPicture, old.Select(static row => row.who!)), Time.Seconds);
        if (stuffed == old.Length)
        {
            Strain();
            return;
        }

        base.Play();
        if (guests == null || jumped == old.Length || Time.Seconds < calledAt + guests.Comes(old[jumped].who!))
            return;
        var isPressed = FightTouch.PressedAt > pressedAt && Time.Seconds > nextAt - Next + AtPress;
        if (!isPressed && (Time.Seconds < nextAt || jumped >= (IsBroken ? old.Length : MathF.Ceiling(Taken * old.Length))))
            return;
        pressedAt = FightTouch.PressedAt;
        Send(hero);
    }

    public override void End()
    {
        base.End();
        if (isFired && CharacterManager.Steered is { } hero)
            Mind.Lose(1, hero);
        else
            guests.Alive()?.FlyHome(body.Face, static place => EffectPool.Instance.Show(Confetti, place, 2));
    }

    /// <summary>Nobody dances in a muzzle.</summary>
    public override void BeginDance() => guests.Alive()?.FlyHome(body.Face, Rolling.Dust, isDance: true);

    public override void GoOnAfterDance() => guests.Alive()?.JumpBack();

    private void Send(CharacterState hero)
    {
        nextAt = Time.Seconds + Next;
        var (row, place) = (old[jumped], jumped - 1);
        var (sin, cos) = MathF.SinCos(place * MathF.Tau / (old.Length - 1));
        var at = jumped == 0 ? new Vector3(0, -Feet, MuzzleFar) : new Vector3(sin * Ring, cos * Ring - Feet, MuzzleFar + Nearer * (1 - cos));
        guests!.Jump(row.who!, body, at, jumped == 0 ? 0 : -sin * Leans, () => Swallow(hero));
        if (row.says.Length > 0 && Time.Seconds > saidAt + Listens)
        {
            saidAt = Time.Seconds;
            guests.Speak(row.who!, row.says, WordsSeconds);
        }

        jumped++;
    }

    private void Swallow(CharacterState hero)
    {
        if (++stuffed == old.Length)
        {
            fullAt = Time.Seconds;
            Say("BoomStuffed", Holds + 1);
        }

        if (Guest.hpPercent > LeftByBlows)
            Mind.Lose(Math.Min(Guest.hpPercent - LeftByBlows, (Guest.hpPercent - Sliver) / (old.Length - stuffed + 1)), hero);
        Rolling.Dust(body.Face);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.Shake(1);
    }

    private void Strain()
    {
        var share = Math.Min(1, (Time.Seconds - fullAt) / Holds);
        Resize(Grown(0) + 0.1f * share);
        Dye(Hot, 0.6f * share);
        Mind.Roll(Maths.RightOf(IntoPicture), Trembles * share * MathF.Sin(Time.Seconds * TremblePace) + 0.0001f);
        isFired |= Time.Seconds > fullAt + Holds + (isLit ? Reads : Strains);
    }

    protected override void Struck(CharacterState hero) =>
        isLit |= IsLoaded;
}
