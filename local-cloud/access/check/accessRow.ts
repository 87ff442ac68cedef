import type { PermissionId } from '@/core/permissions/permissionCatalog';

/**
 * What has to hold of a document besides the keys. The list is closed: each form can be said as well in the rules file
 * of a real project.
 */
export type Condition =
  /** The document, as it is after the write (before a deletion), holds one of the values. */
  | { field: string; isOneOf: readonly string[] }
  /** The field isn't empty. */
  | { isSet: string }
  /** The write doesn't give the field this value; a document that has it already may keep it. */
  | { field: string; doesNotBecome: string | boolean }
  /** The field didn't hold this value before the write; for a reader, it doesn't. */
  | { field: string; wasNot: string | boolean }
  /** The field names the caller's own profile, before and after. */
  | { isOwn: string }
  /** The field is a list that held the caller's own profile before the write. */
  | { isAmong: string }
  /** The field names the caller's own profile after the write, whoever it named before. */
  | { becomesOwn: string }
  /** The field names a document of `collection`, whose field `owner` is the caller's own profile and whose flag `until` isn't set. */
  | { isOwnThrough: string; collection: string; owner: string; until?: string }
  /** The document id is one of these, in which "{name}" stands for the document's field of that name. */
  | { idIsOneOf: readonly string[] }
  /** The whole document id matches; a pattern of letters, classes, groups, "*" and "+". */
  | { idMatches: string }
  | { idDoesNotMatch: string };

/** Something that holders of a key may do. */
export interface Grant {
  /** Any one is enough; `admin:full_access` stands for every key. Without keys every active user may. */
  keys?: readonly PermissionId[];
  /** One of these is needed too. */
  together?: readonly PermissionId[];
  /** Of a new document the fields that it may hold, of a change those that it may alter; all without a list. */
  fields?: readonly string[];
  /** All fields but these. */
  except?: readonly string[];
  when?: readonly Condition[];
}

/** How a document leads to a role, so that nobody without full access touches or gives away that right. */
export type FullAccessPath = 'profile' | 'credentials' | 'accountEntry' | 'role';

/**
 * Rights in one collection. What one row allows is allowed; of a change, each altered field has to be allowed by some
 * grant. What no row names, nobody may do.
 */
export interface AccessRow {
  /** "*" stands for any id: "soporte_tickets/*" + "/mensajes". */
  collection: string;
  /** The documents that the row is about; all of the collection without a list. */
  ids?: readonly string[];
  /**
   * Every account with an active entry in `auth_users`; "everybody" also without signing in. Of a list any grant is
   * enough; one with conditions opens single documents, and queries that find no others.
   */
  read?: 'signedIn' | 'everybody' | readonly Pick<Grant, 'keys' | 'together' | 'when'>[];
  create?: readonly Grant[];
  change?: readonly Grant[];
  delete?: readonly Grant[];
  guardsFullAccess?: FullAccessPath;
}

/** Rights in a folder of the file storage; every account with an active entry sees the files. */
export interface FolderRow {
  /** Beginning of the path, with its "/". */
  folder: string;
  create?: readonly PermissionId[];
  /** Puts another content in a file's place. */
  change?: readonly PermissionId[];
  delete?: readonly PermissionId[];
  /** Beginning of the content type, such as "image/". */
  contentType?: string;
  /** The largest size of a file. */
  maxBytes?: number;
}

/** The same grants for a new document and for a change. */
export const writing = (...grants: Grant[]): Pick<AccessRow, 'create' | 'change'> => ({
  create: grants,
  change: grants,
});
