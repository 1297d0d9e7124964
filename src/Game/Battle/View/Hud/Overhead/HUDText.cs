using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Numbers and words that rise over one unit. How they fly is in the template's curves.</summary>
public sealed partial class HUDText : Component
{
    private const int InFront = 999;
    private const float LongLife = 1, Spread = 5;

    /// <summary>What the hero loses so soon after another wound is one number that grows, for so long at most.</summary>
    private const float Together = 0.6f, LongestCount = 2.5f;

    /// <summary>So long a hard blow's number stands before a weaker one may take its place.</summary>
    private const float Stands = 0.45f;

    /// <summary>A number grows by this for each time that it is twice as much as usual, and shrinks the same way, between these sizes.</summary>
    private const float Grows = 0.3f, Least = 0.8f, Greatest = 2, OfPlainBlow = 1.1f;

    /// <summary>What is left of the colour of a blow that is no harder than so many plain ones: one need not read each.</summary>
    private const float Pale = 0.85f, PaleBelow = 1.6f;

    /// <summary>A word about a shield stands there, risen, for as long as blows meet it: one word, not one for each blow.</summary>
    private const float Risen = 0.3f;

    /// <summary>So soon a number has sprung from where the blow has met to where it stands, and so quickly it follows a body that flies.</summary>
    private const float Springs = 0.1f, Follows = 20;

    /// <summary>It doesn't tremble with a body that nods, and is no further behind one that flies.</summary>
    private const float Nods = 0.15f;

    /// <summary>What the hero loses has a white edge: red alone drowns on red ground, on wood and in lamplight.</summary>
    private const float WhiteEdge = 2;

    /// <summary>No wider than a body, however much it tells.</summary>
    private const float Widest = 220;

    /// <summary>What the player has every reason to be proud of is larger.</summary>
    private const float WidestFeat = 440;
    private const int OfFeat = 40;

    /// <summary>What is left of one that lies on the hero or on a guest's face.</summary>
    private const float ShinesThrough = 0.35f;

    /// <summary>On the courts many fight close together: there numbers stay nearer to their unit.</summary>
    private const float SpreadOnCourts = 3;

    private static readonly Colour Ivory = Colour.White, Rust = Of(101, 0, 0), Moss = Of(0, 40, 0), Blue = Of(16, 80, 184);

    // Sizes of the kinds.
    public int fontsize_Baoji = 30, fontsize_Zhiliao = 30, fontsize_Miss = 30, fontsize_Monsterdamage = 30, fontsize_Herodamage = 30,
        fontsize_Liuxue = 30, fontsize_Mianyi = 30, fontsize_Xixue = 30, fontsize_Xishou = 30;

    // What the player deals; what their heroes lose; what helps; words that stand still.
    public Curve offsetCurve = Curve.Straight((0, 0), (0.2f, 20), (0.9f, 20)), xOffsetCurve = Curve.Straight((0, 0), (0.2f, 4), (0.9f, 4)),
        alphaCurve = Curve.Straight((0, 0), (0.1f, 1), (0.5f, 1), (0.8f, 0)), scaleCurve = Curve.Straight((0, 0), (0.1f, 0.8f), (0.2f, 1), (1.2f, 0.8f));
    public Curve enemyYoffsetCurve = Curve.Straight((0, 0), (0.2f, 20), (0.9f, 20)), enemyXOffsetCurve = Curve.Straight((0, 0), (0.9f, 0)),
        enemyalphaCurve = Curve.Straight((0, 0), (0.1f, 1), (0.5f, 1), (0.8f, 0)), enemyscaleCurve = Curve.Straight((0, 0), (0.1f, 1), (1.2f, 0.8f));
    public Curve addOffsetCurve = Curve.Straight((0, 0), (1.2f, 17)), addxOffsetCurve = Curve.Straight((0, 0), (1.2f, 0)),
        addalphaCurve = Curve.Straight((0, 0), (0.1f, 1), (0.5f, 1), (0.8f, 0)), addscaleCurve = Curve.Straight((0, 0), (0.1f, 0.8f), (0.2f, 1), (1.2f, 0.8f));
    public Curve buffOffsetCurve = Curve.Straight((0, 0), (0.3f, 10), (1.2f, 10)), buffXOffsetCurve = Curve.Straight((0, 0), (1.2f, 0)),
        buffAlphaCurve = Curve.Straight((0, 0), (0.1f, 1), (0.6f, 1), (1.2f, 0)), buffScaleCurve = Curve.Straight((0, 1), (1.2f, 1));

    private readonly List<Entry> entries = [];
    private readonly List<Label> idle = [];
    private Vector3 chest;

    /// <summary>Finds room among all that flies.</summary>
    internal NumberPlaces? places;

    /// <summary>Over whom they rise.</summary>
    [NotContent] public SceneObject? Unit;

    /// <summary>Lets a number or a word fly. Each blow's takes the place of the one before.</summary>
    /// <param name="hold">Seconds for which it stands still first.</param>
    /// <param name="usual">The amount that is as large as its kind; 0 for whatever has always the same size.</param>
    /// <param name="isOnOpen">It counts in full, and is gold.</param>
    /// <param name="by">Whoever struck.</param>
    /// <param name="feat">What there is to read instead, large and gold.</param>
    public void Add(int count, HUDType kind, float hold, float usual = 0, bool isOnOpen = false, CharacterState? by = null, string? feat = null)
    {
        if (kind is HUDType.Absorb or HUDType.Immune && entries.Find(entry => entry.Kind == kind) is { } said)
        {
            said.Start = Math.Max(said.Start, Time.Seconds - Risen);
            return;
        }

        if (kind == HUDType.Crit && count < usual * PaleBelow)
            kind = HUDType.DamagePlayer; // gold is for what is more than usual
        var begun = Time.Seconds;
        Vector2? stands = null;
        if (IsBlow(kind) && entries.Find(entry => IsBlow(entry.Kind) && Time.Seconds - entry.Start < Together && Time.Seconds - entry.Begun < LongestCount) is { } last)
        {
            stands = last.Place; // one blow after the other is read in the same place
            if (kind == HUDType.DamageEnemy)
                (count, begun) = (count + last.Amount, last.Begun);
            else if (count < last.Amount && Time.Seconds - last.Start < Stands)
                return;
            End(entries.IndexOf(last));
        }

        var label = idle.Count > 0 ? idle[^1] : MakeLabel();
        idle.Remove(label);
        Dress(label, kind, NumberOf(count), isOnOpen);
        if (usual > 0)
            label.FontSize = (int)(label.FontSize * Math.Clamp((kind == HUDType.DamageEnemy ? 1 : OfPlainBlow) + Grows * MathF.Log2(Math.Max(1, Math.Abs(count)) / usual), Least, Greatest));
        if (feat != null)
        {
            (label.Text, label.FontSize, label.Face) = (feat, OfFeat, Face.Title);
            Gild(label);
        }

        label.FontSize = (int)(label.FontSize * Math.Min(1, (feat != null ? WidestFeat : Widest) / Math.Max(1, label.PrintedSize.X)));
        label.Alpha = 0;
        label.Object.Active = true;
        var (place, from) = places?.Find(Unit, Follow(), label, kind, by) ?? default;
        entries.Add(new Entry(label, kind, FlightOf(kind), hold, stands ?? place, begun) { From = from, Amount = count, Strength = kind == HUDType.DamagePlayer && count < usual * PaleBelow ? Pale : 1 });
    }

    /// <summary>That blow did more than others: a word stands before its number, and both are large and gold.</summary>
    public void Proclaim(string word)
    {
        if (entries.FindLast(static entry => IsBlow(entry.Kind)) is not { } blow || Time.Seconds - blow.Start > Springs)
            return;
        (blow.Label.Text, blow.Label.FontSize, blow.Strength) = (word + " " + blow.Label.Text, OfFeat, 1);
        Gild(blow.Label);
    }

    /// <summary>It isn't true any more.</summary>
    public void Forget(params ReadOnlySpan<HUDType> kinds)
    {
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            if (kinds.Contains(entries[i].Kind))
                End(i);
        }
    }

    public void ForgetOldBlows()
    {
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            if (IsBlow(entries[i].Kind) && Time.Seconds - entries[i].Start > Stands)
                End(i);
        }
    }

    protected override void OnLateFrame()
    {
        var spread = GameLibrary.isMoba ? SpreadOnCourts : Spread;
        var middle = Follow();
        var (isSeen, isThere) = (NumberPlaces.IsSeen(middle), Unit.Alive()?.GetComponent<ModelRenderer>() is { IsSeen: true });
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            var (label, flight, start) = (entries[i].Label, entries[i].Flight, entries[i].Start);
            var t = Time.Seconds - start - entries[i].Hold;
            if (t > flight.Length)
            {
                End(i);
                continue;
            }

            t = Math.Max(0, t);
            label.Alpha = isSeen ? flight.Alpha.At(t) * entries[i].Strength : 0;
            var scale = Math.Max(0.001f, flight.Scale.At(Time.Seconds - start));
            label.Object.LocalScale = new Vector3(scale);
            var (entry, side) = (entries[i], entries[i].Place.X < 0 ? -1 : 1);
            var sprung = Math.Clamp((Time.Seconds - start) / Springs, 0, 1);
            var way = spread * new Vector2(side * flight.Aside.At(t), flight.Up.At(t));
            var size = label.PrintedSize * scale;
            var seen = middle + Vector2.Lerp(entry.From, entry.Place, sprung * (2 - sprung)) + way;
            if (isThere)
                seen = NumberPlaces.AtBody(Unit!, middle, seen, size);
            if (IsBlow(entry.Kind) && Unit != CharacterManager.playerCS.Alive()?.Object)
                seen = NumberPlaces.OffFace(PlateRoom.OffHero(seen, size, middle.X), size); // whoever comes under it isn't hidden, nor is it
            seen = NumberPlaces.Keep(seen, size);
            label.Object.Position = ScreenSpace.ToWorld(seen) with { Z = Object.Position.Z };
            if (IsBlow(entry.Kind) && (sprung >= 1 || Time.Factor < 1) && NumberPlaces.Hides(Unit, seen, size))
                label.Alpha *= ShinesThrough;
            if (entry.Kind != HUDType.DamageEnemy)
                label.Alpha *= 1 - HUDAndHPBarManager.Wound;
            if (places?.IsCovered(label) == true)
                label.Alpha = 0;
        }
    }

    /// <summary>Whoever is thrown takes their numbers along, and whoever is gone leaves them where they were.</summary>
    private Vector2 Follow()
    {
        if (Unit.Alive()?.GetComponent<ModelRenderer>() is { IsSeen: true } body)
        {
            var (at, behind) = (body.DrawnAt(Bone.Chest).Translation, entries.Count == 0 ? 0 : MathF.Exp(-Follows * Time.Delta));
            chest = at + (chest - at) * Math.Min(behind, Nods / Math.Max(Nods, Vector3.Distance(chest, at)));
        }

        return NumberPlaces.Seen(chest);
    }

    private static bool IsBlow(HUDType kind) => kind is HUDType.DamagePlayer or HUDType.Crit or HUDType.DamageEnemy;

    private void End(int at)
    {
        var label = entries[at].Label;
        label.Object.Active = false;
        idle.Add(label);
        entries.RemoveAt(at);
    }

    private static Colour Of(int red, int green, int blue) => new(red / 255f, green / 255f, blue / 255f, 1);

    private Label MakeLabel()
    {
        var label = new SceneObject("Text", Object) { Layer = Object.Layer }.AddComponent<Label>();
        (label.Depth, label.Overflow, label.HasOutline) = (InFront, Overflow.Free, true);
        return label;
    }

    private static string NumberOf(int count) => count == 0 ? "" : FerrowUtil.Amount(Math.Abs((long)count));

    private void Dress(Label label, HUDType kind, string number, bool isGold)
    {
        (string text, Colour colour, Colour outline, int size) = kind switch
        {
            HUDType.Crit => (TI18N.GetLang(110039) + number, Ivory, Of(103, 44, 0), fontsize_Baoji),
            HUDType.Cure => ("+" + number, Of(142, 245, 106), Moss, fontsize_Zhiliao),
            HUDType.Miss => (TI18N.GetLang(110042), Ivory, Rust, fontsize_Miss),
            HUDType.GotAway => (TI18N.GetLang("MissedMe"), Of(142, 245, 106), Moss, fontsize_Herodamage),
            HUDType.DamageEnemy => (number.Length > 0 ? "-" + number : "", Of(226, 28, 40), Ivory, fontsize_Monsterdamage),
            HUDType.DamagePlayer => (number, Ivory, Of(49, 32, 19), fontsize_Herodamage),
            HUDType.Bleeding => (number, Of(255, 59, 44), Rust, fontsize_Liuxue),
            HUDType.MagicImmune => (TI18N.GetLang(110106), Ivory, Blue, fontsize_Mianyi),
            HUDType.PhysicImmune => (TI18N.GetLang(110105), Ivory, Blue, fontsize_Mianyi),
            HUDType.SuckBlood => (number, Of(136, 255, 68), Of(4, 69, 26), fontsize_Xixue),
            HUDType.Absorb => (TI18N.GetLang(110040), Ivory, Moss, fontsize_Xishou),
            _ => (TI18N.GetLang(110041), Ivory, Rust, fontsize_Mianyi),
        };
        (label.Text, label.Colour, label.OutlineColour, label.FontSize) = (text, colour, outline, size);
        label.Face = number.Length > 0 ? Face.Title : Face.Strong;
        label.OutlineDistance = kind == HUDType.DamageEnemy ? new Vector2(WhiteEdge) : Vector2.One;
        label.HasGradient = kind is HUDType.Crit or HUDType.DamagePlayer;
        if (!label.HasGradient)
            return;
        if (isGold || kind == HUDType.Crit)
            Gild(label);
        else
            (label.GradientTop, label.GradientBottom) = (Of(255, 253, 249), Of(229, 210, 172));
    }

    private static void Gild(Label label) =>
        (label.HasGradient, label.OutlineColour, label.Colour, label.GradientTop, label.GradientBottom) = (true, Of(103, 44, 0), Ivory, Of(255, 250, 116), Of(255, 172, 25));

    private Flight FlightOf(HUDType kind) => kind switch
    {
        HUDType.DamageEnemy => new(enemyYoffsetCurve, enemyXOffsetCurve, enemyalphaCurve, enemyscaleCurve, enemyalphaCurve.Length),
        HUDType.Cure or HUDType.Miss or HUDType.GotAway or HUDType.SuckBlood => new(addOffsetCurve, addxOffsetCurve, addalphaCurve, addscaleCurve, LongLife),
        HUDType.Immune or HUDType.Absorb => new(buffOffsetCurve, buffXOffsetCurve, buffAlphaCurve, buffScaleCurve, buffAlphaCurve.Length),
        _ => new(offsetCurve, xOffsetCurve, alphaCurve, scaleCurve, alphaCurve.Length),
    };

    private sealed record Flight(Curve Up, Curve Aside, Curve Alpha, Curve Scale, float Length);

    /// <param name="begun">When the first of the blows fell that it counts.</param>
    private sealed class Entry(Label label, HUDType kind, Flight flight, float hold, Vector2 place, float begun)
    {
        public readonly Label Label = label;
        public readonly HUDType Kind = kind;
        public readonly Flight Flight = flight;
        public readonly float Hold = hold, Begun = begun;

        /// <summary>Where it stands, seen from the unit's chest.</summary>
        public readonly Vector2 Place = place;

        /// <summary>Where the blow has met them: it springs from there.</summary>
        public Vector2 From;

        /// <summary>When it began to fly.</summary>
        public float Start = Time.Seconds;
        public int Amount;

        /// <summary>What is left of its colour.</summary>
        public float Strength;
    }
}
