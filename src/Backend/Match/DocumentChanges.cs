/*
 * Turns the difference between two match documents into a batch of deltas, and replays such a
 * batch on a document. Between walks both trees through Comparison, which adds a delta to the
 * batch wherever they part; Apply follows each delta's path down and rebuilds the containers on
 * the way back up. Broadcast uses the first to prepare what it sends and the second to restore its
 * last document from kept batches. Both halves depend on the same order of array edits: removals
 * from the highest index down, then insertions from the lowest up.
 */
using Games.Corvane.Stonegate.V2;
using Google.Protobuf.WellKnownTypes;

namespace Fieldmark.Backend.Match;

/// <summary>Says in a batch of changes how one document becomes the next, and applies such a batch.</summary>
public static class DocumentChanges
{
    /// <summary>
    /// The batch that turns <paramref name="before"/> into <paramref name="after"/>; it has no deltas when they are equal.
    /// </summary>
    public static StateChanged Between(DocumentObject? before, DocumentObject after, int version)
    {
        var batch = new StateChanged { Version = version };
        // With nothing to compare against, as at the start or after Broadcast.BeginAnew, a single
        // delta with an empty path replaces the whole document.
        if (before is null)
            batch.Deltas.Add(new Delta { Replace = DocumentObject.ToValue(after) });
        else
            new Comparison(batch).Compare(before, after);
        return batch;
    }

    /// <summary>The document that a client has after a batch.</summary>
    public static DocumentObject Apply(DocumentObject? document, StateChanged batch)
    {
        object? result = document;
        var copies = new List<DocumentObject>();
        // Each delta works on the result of the one before. Without a document the first delta has
        // to be a Replace with an empty path, since nothing else fits a null target.
        foreach (var delta in batch.Deltas)
            result = Apply(result, delta, 0, copies);
        return result as DocumentObject ?? throw new InvalidDataException("A match document has to be an object.");
    }

    /// <param name="copies">What the batch has copied so far: once is enough.</param>
    static object? Apply(object? target, Delta delta, int depth, List<DocumentObject> copies)
    {
        if (depth < delta.Path.Count)
        {
            var step = delta.Path[depth];
            if (target is DocumentObject parent && parent.Find(step.StringValue, 0) is >= 0 and var member)
                return parent.With(member, Apply(parent[member].Value, delta, depth + 1, copies), copies);
            // A member name that the object lacks ends here too, because an object is no list.
            if (target is not object?[] list || (int)step.NumberValue >= list.Length)
                throw new InvalidDataException($"The path {delta.Path} leads nowhere.");
            // The list is copied before the element is exchanged, so the document from before the
            // batch keeps its own.
            object?[] changed = [.. list];
            changed[(int)step.NumberValue] = Apply(list[(int)step.NumberValue], delta, depth + 1, copies);
            return changed;
        }
        switch (delta.TypeCase, target)
        {
            case (Delta.TypeOneofCase.Object, DocumentObject record):
                return record.Changed(delta.Object.Set, delta.Object.Delete);
            case (Delta.TypeOneofCase.Array, object?[] list):
                // Removing from the highest index down leaves the lower indexes valid, and each
                // insertion names its place in the finished list. For [a, b, c] to [b, d],
                // removing 2 and 0 leaves [b], and inserting d at 1 completes it.
                List<object?> elements = [.. list];
                foreach (var index in delta.Array.Remove)
                    elements.RemoveAt(index);
                foreach (var insert in delta.Array.Insert)
                    elements.Insert(insert.At, DocumentObject.FromValue(insert.Value));
                return elements.ToArray();
            case (Delta.TypeOneofCase.Replace, _):
                return DocumentObject.FromValue(delta.Replace);
            default:
                throw new InvalidDataException($"A change of kind {delta.TypeCase} does not fit its target.");
        }
    }

    /// <summary>Walks two documents side by side. The path is a stack of member names and indexes.</summary>
    sealed class Comparison(StateChanged batch)
    {
        readonly List<Value> _path = [];

        public void Compare(DocumentObject before, DocumentObject after)
        {
            // Stays null unless a member is added or deleted, so an object that differs only
            // deeper down gets no delta of its own.
            Delta.Types.Object? changes = null;
            for (var i = 0; i < after.Count; i++)
            {
                var (name, value) = after[i];
                if (before.Find(name, i) is >= 0 and var index)
                    CompareAt(name, before[index].Value, value);
                else
                    (changes ??= new()).Set.Add(name, DocumentObject.ToValue(value));
            }
            for (var i = 0; i < before.Count; i++)
                if (after.Find(before[i].Name, i) < 0)
                    (changes ??= new()).Delete.Add(before[i].Name);
            if (changes is not null)
                NewDelta().Object = changes;
        }

        void CompareAt(object step, object? before, object? after)
        {
            if (DocumentObject.AreEqual(before, after))
                return;
            _path.Add(DocumentObject.ToValue(step));
            if (before is DocumentObject old && after is DocumentObject changed)
                Compare(old, changed);
            else if (before is object?[] list && after is object?[] elements)
                Compare(list, elements);
            else
                NewDelta().Replace = DocumentObject.ToValue(after);
            // The step must come off again before the next sibling is compared. Deltas already
            // made are unaffected, as NewDelta copies the steps into their own path.
            _path.RemoveAt(_path.Count - 1);
        }

        void Compare(object?[] before, object?[] after)
        {
            // A list gets either one edit or deltas at its indexes, never both in a batch, so no
            // index in a path is shifted by another delta. At equal length, elements are compared
            // place by place: [a, b] to [b, a] changes both.
            if (before.Length != after.Length)
                NewDelta().Array = Edit(before, after);
            else
                for (var i = 0; i < after.Length; i++)
                    CompareAt(DocumentObject.Number(i), before[i], after[i]);
        }

        /// <summary>Removes what is gone, highest index first, then inserts what is new. What is common to both keeps its order.</summary>
        static Delta.Types.Array Edit(object?[] before, object?[] after)
        {
            var edit = new Delta.Types.Array();
            var kept = new bool[after.Length];
            var from = 0;
            var removed = new List<int>();
            for (var i = 0; i < before.Length; i++)
            {
                // The search starts behind the last match, which keeps common elements in order.
                // An early match far ahead costs more edits but stays correct: from [a, b, c] to
                // [b, c, a, d], a is kept, while b and c are removed and inserted again.
                var found = from;
                while (found < after.Length && !DocumentObject.AreEqual(before[i], after[found]))
                    found++;
                if (found == after.Length)
                    removed.Add(i);
                else
                {
                    kept[found] = true;
                    from = found + 1;
                }
            }
            removed.Reverse();
            edit.Remove.Add(removed);
            for (var i = 0; i < after.Length; i++)
                if (!kept[i])
                    edit.Insert.Add(new Delta.Types.ArrayInsert { At = i, Value = DocumentObject.ToValue(after[i]) });
            return edit;
        }

        Delta NewDelta()
        {
            var delta = new Delta();
            delta.Path.Add(_path);
            batch.Deltas.Add(delta);
            return delta;
        }
    }
}
