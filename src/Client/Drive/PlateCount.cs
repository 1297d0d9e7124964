/*
 * Measures, frame by frame, where the words and numbers of a fight stand on the screen. Look
 * gathers the rectangles of the visible plates in pixels through its local Add, then tests them
 * against the hero, each other, the middle of the picture and the guest's face. Measure and
 * Between work out how far a number is from its unit's body. What is found is weighted with the
 * real time passed and summed in the fields, which ToString turns into averages and shares without
 * resetting them.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// What stands over people in a steered fight: how far a number is from the body of whom it speaks, and how often nearer to the player's hero than to them; which bubbles stand there with nobody to see who says them; how many boxes there are to read in the middle of the picture; and what
/// lies on a guest's face; and for how long a call lay on the hero or on a bubble, and a bubble on an order.
/// </summary>
internal sealed class PlateCount
{
    /// <summary>What has faded more than this isn't read, and what lies further out is at the picture's edge.</summary>
    private const float Faint = 0.3f, Aside = 0.16f, Above = 0.14f;

    /// <summary>Half a guest's face, as a share of his height.</summary>
    private const float HalfFace = 0.2f;

    /// <summary>
    /// Scratch space that Add overwrites for each plate, so nothing may keep a reference to it.
    /// </summary>
    private readonly Vector3[] corners = new Vector3[4];
    /// <summary>
    /// The pairs whose overlap is timed. The test is the same both ways round; Upper and Lower only
    /// order the words in the report.
    /// </summary>
    private static readonly (string Upper, string Lower)[] Apart = [("call", "hero"), ("call", "bubble"), ("order", "hero"), ("order", "bubble")];

    private readonly SortedDictionary<string, float> onFace = [], over = [];
    private readonly SortedDictionary<string, float> mouthless = [];
    private string farthestAt = "";
    private float lookedAt, seconds, boxes, crowded, most, away, farthest;
    /// <summary>
    /// The first two count a number once for each frame it is shown, not once for each number.
    /// </summary>
    private int numbers, astray, bubbles, hops;
    private FightLine? spoken;
    private float tail;

    /// <summary>Once a frame.</summary>
    public void Look(CharacterState hero)
    {
        // A long stall counts as 0.2 s at most, and so does the first call, when lookedAt is still
        // 0.
        var passed = Math.Clamp(Time.RealSeconds - lookedAt, 0, 0.2f);
        // Set before the early return, so that time spent in dialogues or entrances isn't added to
        // the next measured frame.
        lookedAt = Time.RealSeconds;
        if (Camera.Main is not { } camera || GameLibrary.isBossChuChang || UIFubenTaskDialogue.IsOpen || CharacterManager.Steered == null || SceneBaseManager.instance.Alive() is not { isFinish: false })
            return;
        seconds += passed;
        var shown = new List<(string What, Vector2 Low, Vector2 High)>();
        foreach (var line in World.FindComponents<FightWords>())
            Add("hint", line.plate);
        foreach (var line in World.FindComponents<FightBubble>())
        {
            Add("bubble", line.plate);
            if (FightBubble.Standing is { } said && line.plate.Object.ActiveInTree)
            {
                var side = line.tail.Object.LocalAngles.Z;
                // A hop is the same line with its tail at another angle than in the frame before;
                // a new line may start on either side.
                hops += said == spoken && side != tail ? 1 : 0;
                // The speaker can't be seen if their model isn't, or if the mouth lies outside the
                // viewport, which runs from 0 to 1 on both axes.
                if (line.plate.Alpha > Faint && said.Speaker.Alive() is { } speaker && (speaker.GetComponent<ModelRenderer>() is { IsSeen: false } || Mouth(speaker, camera) is var mouth && (mouth.X < 0 || mouth.Y < 0 || mouth.X > 1 || mouth.Y > 1)))
                    mouthless[said.Text] = mouthless.GetValueOrDefault(said.Text) + passed;
                (bubbles, spoken, tail) = (bubbles + (said == spoken ? 0 : 1), said, side);
            }
        }

        foreach (var line in World.FindComponents<DeedLine>())
            Add("order", line.plate);
        foreach (var call in World.FindComponents<MomentCall>())
            Add("call", call.plate);
        foreach (var clock in World.FindComponents<BattleCDandScore>())
            Add("seconds", clock.Lost);
        foreach (var news in World.FindComponents<StarNews>())
            Add("star", news.plate);
        if (GameLibrary.bossBlood.Alive() is { FgShow: { } bar })
            Add("bar", bar.Fore);
        foreach (var text in World.FindComponents<HUDText>())
        {
            foreach (var label in text.Object.Children.Select(static part => part.GetComponent<Label>()))
            {
                // Add comes first, so labels without digits still count as boxes; only those with
                // a digit and a living unit are measured. A missing label makes Add return null,
                // which keeps label! from being reached.
                if (Add("number", label) is { } room && label!.Text.Any(char.IsDigit) && text.Unit.Alive()?.GetComponent<CharacterState>() is { } unit)
                    Measure(room, unit, hero, camera);
            }
        }

        // BoxOf gives shares of the screen, hence the scaling to the pixels that the other
        // rectangles use.
        var (low1, high1, _) = CrowdCount.BoxOf(hero, camera);
        var screen = new Vector2(Input.ScreenWidth, Input.ScreenHeight);
        shown.Add(("hero", low1 * screen, high1 * screen));
        foreach (var (upper, lower) in Apart)
        {
            // Edges that only touch don't overlap, and a pair adds the frame's time once, however
            // many plates of that kind collide.
            if (shown.Exists(one => one.What == upper && shown.Exists(other => other.What == lower && one.High.X > other.Low.X && one.Low.X < other.High.X && one.High.Y > other.Low.Y && one.Low.Y < other.High.Y)))
                over[$"{upper} on {lower}"] = over.GetValueOrDefault($"{upper} on {lower}") + passed;
        }

        // Takes out the hero's box, which was added last, so that it is neither counted as
        // something to read nor found on the guest's face.
        shown.RemoveAt(shown.Count - 1);
        // A box counts by its centre, which must lie between 16 and 84 % of the width and 14 and
        // 86 % of the height. On a screen 1000 px wide that is from 160 to 840.
        var count = shown.Count(static one => one.What != "bar" && (one.Low + one.High) / 2 is var at && Math.Abs(at.X / Input.ScreenWidth - 0.5f) < 0.5f - Aside && Math.Abs(at.Y / Input.ScreenHeight - 0.5f) < 0.5f - Above);
        boxes += count * passed;
        crowded += count > 1 ? passed : 0;
        most = Math.Max(most, count);
        // The face is judged last because this leaves the method when there is no living guest
        // with an active model.
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } boss || boss.GetComponent<ModelRenderer>() is not { IsActiveAndEnabled: true } body)
            return;
        var (eyes, tall) = (camera.ToScreen(body.Eyes.At), CrowdCount.BoxOf(boss, camera) is var (low, high, _) ? (high.Y - low.Y) * Input.ScreenHeight : 0);
        // The face is a square around the eyes: a guest 300 px tall gets 60 px to each side.
        var half = tall * HalfFace;
        // Distinct lets several numbers on the face add the frame's time only once.
        foreach (var what in shown.Where(one => eyes.X + half > one.Low.X && eyes.X - half < one.High.X && eyes.Y + half > one.Low.Y && eyes.Y - half < one.High.Y).Select(static one => one.What).Distinct())
            onFace[what] = onFace.GetValueOrDefault(what) + passed;

        (Vector2 Low, Vector2 High)? Add(string what, Widget? plate)
        {
            // Null tells the caller that nothing was added: the plate is missing, inactive or too
            // faded to read.
            if (plate == null || !plate.Object.ActiveInTree || plate.Alpha < Faint)
                return null;
            plate.WorldCorners(corners);
            var places = corners.Select(static corner => ScreenSpace.FromWorld(corner)).ToArray();
            // A label is measured by its printed text, centred on its position, since the widget's
            // own corners may enclose more or less than the words.
            if (plate is Label { PrintedSize: var size } && ScreenSpace.FromWorld(plate.Object.Position) is var middle)
                places = [middle - size / 2, middle + size / 2];
            // Smallest and largest of the points give an upright rectangle, whichever order the
            // corners come in.
            shown.Add((what, places.Aggregate(Vector2.Min), places.Aggregate(Vector2.Max)));
            return (shown[^1].Low, shown[^1].High);
        }
    }

    private void Measure((Vector2 Low, Vector2 High) room, CharacterState unit, CharacterState hero, Camera camera)
    {
        numbers++;
        var far = Between(room, unit, camera);
        away += far;
        if (far > farthest)
            (farthest, farthestAt) = (far, string.Create(CultureInfo.InvariantCulture, $"{unit.Object.Name} at {(int)(Time.RealSeconds * 100):000000}"));
        // Compares strictly, so a number that touches its own unit, at distance 0, is never
        // astray.
        astray += unit != hero && Between(room, hero, camera) < far ? 1 : 0;
    }

    /// <summary>
    /// Uses the eyes as the place of the mouth, or the object's position if there is no model.
    /// </summary>
    private static Vector3 Mouth(SceneObject speaker, Camera camera) => camera.ToViewport(speaker.GetComponent<ModelRenderer>() is { } body ? body.Eyes.At : speaker.Position);

    /// <summary>Pixels between a number and somebody's body.</summary>
    private static float Between((Vector2 Low, Vector2 High) room, CharacterState unit, Camera camera)
    {
        var (low, high, _) = CrowdCount.BoxOf(unit, camera);
        var screen = new Vector2(Input.ScreenWidth, Input.ScreenHeight);
        // Keeps the box's size but centres it on the drawn chest, so the distance follows the body
        // rather than the box's first place.
        if (unit.GetComponent<ModelRenderer>() is { } body && body.Eyes.At != default && camera.ToViewport(body.DrawnAt(Bone.Chest).Translation) is var chest)
            (low, high) = (new Vector2(chest.X, chest.Y) + (low - high) / 2, new Vector2(chest.X, chest.Y) + (high - low) / 2); // wherever they fly
        // Takes the gap on each axis, 0 where the two overlap: gaps of 30 and 40 px give 50, and
        // overlap on both axes gives 0.
        return Vector2.Max(Vector2.Max(low * screen - room.High, room.Low - high * screen), Vector2.Zero).Length();
    }

    /// <summary>
    /// Dividing by at least 1 avoids a division by zero when nothing was measured; it also means
    /// that shares of a fight shorter than one second come out too small.
    /// </summary>
    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"numbers {away / Math.Max(numbers, 1):0} px from whom they speak of, at most {farthest:0} ({farthestAt}), nearer to the hero {(float)astray / Math.Max(numbers, 1):P0}; in the middle {boxes / Math.Max(seconds, 1):0.00} boxes, at most {most:0}, more than one {crowded / Math.Max(seconds, 1):P0}; {bubbles} bubbles changed sides {hops} times, {mouthless.Values.Sum():0.0} s without a mouth{string.Concat(mouthless.Select(static one => string.Create(CultureInfo.InvariantCulture, $" ({one.Key} {one.Value:0.0})")))}; on the guest's face {(onFace.Count == 0 ? "nothing" : string.Join(", ", onFace.Select(static one => string.Create(CultureInfo.InvariantCulture, $"{one.Key} {one.Value:0.0} s"))))}{string.Concat(over.Select(static one => string.Create(CultureInfo.InvariantCulture, $", {one.Key} {one.Value:0.0} s")))}");
}
