using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What somebody shows while they speak of it. Given away, it goes from hand to hand, and into a pocket.</summary>
internal sealed class Held : Component
{
    private const float Seconds = 0.25f, OverHand = 0.05f;

    /// <summary>When the hands meet after the giver's begins to move, how long it takes, and when it is put away.</summary>
    private const float Meets = 0.75f, Passes = 0.3f, IsKept = 1.7f;

    /// <summary>A little larger than in life: it is what the line is about.</summary>
    private const float Size = 1.25f;

    /// <summary>A gift lies before its guest, so large and so far from them: one sees it in the picture of the victory, too. It flies there in a bow.</summary>
    private const float GiftSize = 1.9f, BeforeGuest = 0.2f, Bow = 0.5f;

    /// <summary>What isn't laid down but put on, and what is eaten: so long after it was given, before they say what they think of it, in so many seconds.</summary>
    private const string Worn = "hat", Eaten = "cake";

    private const float Waits = 2.1f, Bites = 0.45f;

    /// <summary>What is eaten flies up to the mouth: so far before the eyes, and below them. There it is as large as it was in the hand.</summary>
    private const float BeforeFace = 0.35f, BelowEyes = 0.12f;

    /// <summary>A hat is put on in the last picture, where everybody sees it: so long after it began.</summary>
    private const float UntilPutOn = 0.7f;

    /// <summary>A head ends at this share of the way from its eyes to the tip of its feather.</summary>
    private const float Crown = 0.7f;

    private ModelRenderer holder = null!, own = null!;
    private ModelRenderer? taker;
    private float share, givenAt;
    private bool isLeaving, isGift, hasBitten, isPutOn;

    /// <returns>Null for whoever has no hand free, and where nothing of that name is known.</returns>
    public static Held? Show(string thing, ModelRenderer who)
    {
        const string guarded = "chat"; // whoever has a shield talks in a way of their own, and puts it away for what they give
        if (who.Model.Alive() is not { } body || body.Clip("give") is null || body.Clip(guarded) is not null && !body.CanFreeHands || body.Skeleton.HasBow || Resources.Load<Model>("models/" + thing) is not { } looks)
            return null;
        who.HasHandsFree = true;
        var made = new SceneObject(thing) { LocalScale = Vector3.Zero, Layer = who.Object.Layer };
        var held = made.AddComponent<Held>();
        (held.holder, held.own) = (who, made.AddComponent<ModelRenderer>());
        held.own.Model = looks;
        held.Place();
        return held;
    }

    /// <summary>A guest who has been calmed keeps it, and has it in the picture of the victory.</summary>
    public void Give(ModelRenderer to) => (taker, givenAt, isGift) = (to, Time.RealSeconds, to == SceneBaseManager.instance.Alive()?.Risen);

    public void Leave() => isLeaving = !isGift;

    protected override void OnLateFrame()
    {
        if (isGift && !isPutOn && Object.Name == Worn && SceneBaseManager.instance.Alive() is { isWin: true })
            (isPutOn, givenAt) = (true, Time.RealSeconds - Meets + UntilPutOn);
        if (isGift && taker.Alive() is { Presence: < 1 })
            givenAt = MathF.Max(givenAt, Time.RealSeconds - Meets); // nobody gets anything who isn't in the picture
        isLeaving |= holder == null || !isGift && HasGoneOver && Time.RealSeconds - givenAt > IsKept;
        share = Math.Clamp(share + Time.RealDelta / (isLeaving ? -Seconds : Seconds), 0, 1);
        if (isLeaving && share <= 0)
            Object.Destroy();
        else
            Place();
    }

    /// <summary>Where one doesn't see who takes it, it is held out to them: nothing flies off into the air.</summary>
    private bool HasGoneOver => taker.Alive() is { } to && (isGift || to.Presence >= 1 && Camera.Shows(to.LeftHand, 0));

    private void Place()
    {
        if (holder == null)
            return;
        var (place, turn, size) = (holder.DrawnAt(Bone.HandL).Translation, holder.Object.Rotation, Size);
        if (taker == null && ThirdCamera.instance.Alive() is { } camera)
            turn = Maths.LookRotation((camera.Object.Position - place) with { Y = 0 }, Vector3.UnitY); // it is shown to the player

        if (taker != null && HasGoneOver)
        {
            var passed = Maths.Smooth((Time.RealSeconds - givenAt - Meets) / (isGift ? 2 * Passes : Passes));
            place = Vector3.Lerp(place, isGift ? PlaceOfGift(taker) : taker.LeftHand, passed) + Vector3.UnitY * (isGift ? MathF.Sin(MathF.PI * passed) * Bow : 0);
            size = isGift && Object.Name != Eaten ? Maths.Lerp(Size, GiftSize, passed) : Size;
        }

        if (isGift && taker != null && Object.Name == Eaten && Time.RealSeconds - givenAt - Waits is > 0 and var since)
        {
            var eaten = Maths.Smooth(Math.Min(1, since / Bites));
            (place, size) = (Vector3.Lerp(place, taker.Face, eaten), size * (1 - eaten));
            if (!hasBitten)
                taker.Act("laugh");
            (hasBitten, isLeaving) = (true, eaten >= 1);
        }

        own.Lit = (taker == null ? holder : taker).Lit;
        (Object.Position, Object.Rotation, Object.LocalScale) = (place + new Vector3(0, OverHand, 0), turn, new Vector3(size * share));
    }

    /// <summary>Few guests have hands.</summary>
    private Vector3 PlaceOfGift(ModelRenderer guest)
    {
        var into = ThirdCamera.instance.Alive()?.IntoPicture ?? -guest.Object.Forward;
        if (Object.Name == Eaten)
            return guest.Face - into * BeforeFace - Vector3.UnitY * BelowEyes;
        return Object.Name == Worn ? guest.Face with { Y = Maths.Lerp(guest.Face.Y, guest.Fill(Maths.RightOf(into), into).High.Y, Crown) }
            : guest.Foot - into * (guest.Reach(guest.Foot, -into, BeforeGuest, 1) + BeforeGuest);
    }
}
