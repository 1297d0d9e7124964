using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Officer Gull takes one of the player's skills, button and all, and flies about with it. He can't resist chips: whoever holds one up below him sees him swallow it. Each makes him
/// rounder, and the third is more than his wings carry. Then he takes his own health bar, so that nobody can beat him, and keeps his beak shut: it takes all three chips at once until he
/// opens it, and the bar comes down on his head.
/// </summary>
internal sealed class Confiscates(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>How high he flies and how large he is, for each chip that he has had.</summary>
    private static readonly (float High, float Size)[] Heaviness = [(0.9f, 1), (0.7f, 1.18f), (0.4f, 1.38f), (0, 1.6f)];

    /// <summary>Where they lie on his floor, as one sees it.</summary>
    private static readonly (float Far, float Right)[] Places = [(-1.2f, 0), (0.2f, 1.9f), (0.2f, -1.9f)];

    private static readonly string[] Words = ["ChipsOne", "ChipsTwo", "ChipsThree"];

    private const float Round = 1.5f, RoundSeconds = 7, Sinks = 2.5f, Begins = 1.8f, Chews = 1.1f;
    private const float Takes = 0.85f, Apart = 0.26f, Fans = 24, Feeds = 1.15f, ChipLies = 0.12f, OverHead = 0.85f, RingSize = 1.3f, OverGround = 0.06f;

    /// <summary>The bar hangs so far below his beak. Let go, it flies up so high, comes down on him, and lies there for a moment.</summary>
    private const float Hangs = 0.08f, BarHigh = 2.2f, BarSeconds = 0.8f, BarLies = 2.2f, OnHead = 0.25f;

    private const float FlapSeconds = 0.9f, WordsSeconds = 1.8f, FullSeconds = 3.5f, Lies = 6.5f;
    private const string Flaps = "flaps";

    private readonly List<SceneObject> chips = [], carried = [];
    private readonly string[] barWords = TI18N.GetLang("BarWords").Split('|');
    private SceneObject? ring;
    private Vector3 letGo;
    private float high, turn, flapsAt, waits = Begins, letGoAt;
    private int eaten;

    public override SceneObject? Beckons => ring.Alive();

    protected override string? Tip => IsEncore ? "TurnAllChips" : null;

    public override (float Done, int All) Progress => (IsEncore ? Math.Max(carried.Count, eaten) : eaten, Places.Length);

    protected override float Waits => 17;

    protected override bool IsDone => eaten == Places.Length && high <= 0 && (!IsEncore || Since > letGoAt + BarSeconds);

    /// <summary>So many chips at once make him open his beak.</summary>
    private int Wanted => IsEncore ? Places.Length : 1;

    public override bool IsUp => true;

    public override bool ShowsFace => true;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Guest.Object.Position);
        turn = Maths.Bearing(Guest.Object.Position - Middle);
        if (IsEncore)
        {
            Mind.Grow(1);
            GameLibrary.bossBlood.Alive()?.Take(() => Bar);
        }
        else
        {
            FightTouch._instance.Alive()?.Take(() => Beak);
        }

        foreach (var (far, right) in Places)
            chips.Add(Show("great_chip", Beyond(far, right) + Vector3.UnitY * ChipLies));
        ring = Show("ring_gold", chips[0].Position, RingSize);
    }

    public override void Play()
    {
        Fly();
        if (CharacterManager.Steered is not { isDie: false } hero || Since < waits || eaten == Places.Length)
            return;
        if (carried.Count < Wanted && chips.Count > 0)
        {
            var chip = chips.MinBy(chip => Between(chip.Position, hero.Object.Position))!;
            ring!.Position = chip.Position with { Y = Middle.Y + OverGround };
            if (Between(chip.Position, hero.Object.Position) < Takes)
                PickUp(hero, chip);
            return;
        }

        ring!.Position = Guest.Object.Position with { Y = Middle.Y + OverGround };
        if (carried.Count > 0 && Between(Guest.Object.Position, hero.Object.Position) < Feeds)
            Feed();
    }

    public override void End()
    {
        base.End();
        foreach (var chip in chips.Concat(carried))
            chip.Alive()?.Destroy();
        ring.Alive()?.Destroy();
        FightTouch._instance.Alive()?.GiveBack();
        Guest.GetComponent<ModelRenderer>().Alive()?.StopActing(Flaps);
        Mind.Move(Ground(Guest.Object.Position with { Y = Middle.Y }, Round, Middle));
        if (IsEncore)
            Mind.CallLater(ReturnBar, eaten == Places.Length ? BarLies : 0);
        if (eaten < Places.Length)
        {
            Boast("ChipsNone", WordsSeconds);
            return;
        }

        Mind.Outwit("outwitted", Mind.HasEncore ? FullSeconds : Lies);
    }

    private Vector3 Beak => Guest.GetComponent<ModelRenderer>().Alive() is { } body ? Before(body.DrawnAt(Bone.Head)) : Guest.Object.Position;

    /// <summary>In his face, wherever it is turned.</summary>
    private Vector3 Before(Matrix4x4 head) => head.Translation + Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, head)) * (0.34f * Guest.Object.LocalScale.X);

    /// <summary>Where he has his bar, or it him.</summary>
    private Vector3 Bar
    {
        get
        {
            if (letGoAt == 0)
                return Beak - Vector3.UnitY * Hangs;
            var head = Guest.GetComponent<ModelRenderer>().Alive() is { } body ? body.DrawnAt(Bone.Head).Translation : Guest.Object.Position;
            return Maths.Arc(letGo, head + Vector3.UnitY * OnHead, BarHigh, Math.Min(1, (Since - letGoAt) / BarSeconds));
        }
    }

    private void ReturnBar()
    {
        GameLibrary.bossBlood.Alive()?.GiveBack();
        if (eaten == Places.Length)
            Mind.Speak(barWords[^1], WordsSeconds);
    }

    private void Fly()
    {
        var to = Heaviness[IsEncore && eaten == 0 ? Math.Min(carried.Count, Places.Length - 1) : eaten].High; // what he sees draws him down, too
        high = Maths.MoveTowards(high, to, Sinks * Time.Delta * (eaten == Places.Length ? 2 : 1));
        turn += 360 / RoundSeconds * Time.Delta;
        var way = Vector3.Transform(Vector3.UnitZ, Maths.Turn(turn, Vector3.UnitY));
        var place = Middle + way * Round + Vector3.UnitY * high;
        Guest.Object.Position = eaten == Places.Length ? Guest.Object.Position with { Y = place.Y } : Vector3.Lerp(Guest.Object.Position, place, Math.Min(1, 6 * Time.Delta));
        Guest.Object.LookAt(Guest.Object.Position + Maths.RightOf(way));
        if (Since < flapsAt)
            return;
        flapsAt = Since + FlapSeconds;
        Pose(Flaps);
    }

    private void PickUp(CharacterState hero, SceneObject chip)
    {
        var n = carried.Count;
        chips.Remove(chip);
        carried.Add(chip);
        Stuck.On(hero, Bone.Head, chip, new Vector3((n + 1) / 2 * Apart * (n % 2 == 0 ? 1 : -1), OverHead, 0), new Vector3(0, 0, 78 + (n + 1) / 2 * Fans * (n % 2 == 0 ? -1 : 1)));
        if (IsEncore && n < Places.Length - 1)
            Mind.Speak(barWords[n], WordsSeconds);
        AudioController.Instance.PlayMusic(0, 5, "item", hero, true);
    }

    /// <summary>All of it is gone at a gulp. What he had in his beak he has no more.</summary>
    private void Feed()
    {
        if (IsEncore)
            (letGo, letGoAt) = (Bar, Since);
        Mind.Speak(IsEncore ? barWords[^2] : TI18N.GetLang(Words[eaten]), WordsSeconds);
        eaten += carried.Count;
        carried.ForEach(static chip => chip.Destroy());
        carried.Clear();
        waits = Since + Chews;
        Mind.Grow(Heaviness[eaten].Size);
        FightSounds.Tell("gear-hook", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Rolling.Dust(Guest.Object.Position);
        if (eaten == Places.Length)
            ring!.Active = false;
    }
}
